import { open, rename, rm, writeFile } from 'node:fs/promises'
import { dirname } from 'node:path'

/** Whenever the process or the machine stops, the file has its old content or the new one. */
export async function writeFileAtomically(path: string, chunks: Uint8Array[]): Promise<void> {
  const temporary = temporaryPath(path)
  try {
    const file = await open(temporary, 'w', 0o600)
    try {
      await writeFile(file, chunks)
      await file.sync()
    } finally {
      await file.close()
    }
    await rename(temporary, path)
  } catch (error) {
    await removeUnfinishedWrite(path)
    throw error
  }
  await flushDirectory(dirname(path))
}

/** What a killed process leaves behind may hold data that has been encrypted since. */
export function removeUnfinishedWrite(path: string): Promise<void> {
  return rm(temporaryPath(path), { force: true })
}

function temporaryPath(path: string): string {
  return `${path}.tmp`
}

/** Makes the rename itself last. Windows cannot open a directory and needs no flush. */
async function flushDirectory(path: string): Promise<void> {
  if (process.platform === 'win32') return
  const directory = await open(path, 'r')
  try {
    await directory.sync()
  } finally {
    await directory.close()
  }
}
