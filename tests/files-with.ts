import { readdir, readFile } from 'node:fs/promises'
import { join } from 'node:path'

/** Where a text stands in the clear. */
export async function listFilesWith(directory: string, text: string): Promise<string[]> {
  const entries = await readdir(directory, { recursive: true, withFileTypes: true })
  const paths = entries
    .filter(entry => entry.isFile())
    .map(({ parentPath, name }) => join(parentPath, name))
  const contents = await Promise.all(paths.map(readIfThere))
  const spellings = [Buffer.from(text), Buffer.from(text, 'utf16le')]
  return paths.filter((_, index) => spellings.some(bytes => contents[index]?.includes(bytes)))
}

/** The killed wallet's browser may still tidy up. */
const readIfThere = (path: string) => readFile(path).catch(() => Buffer.alloc(0))
