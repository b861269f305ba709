import { existsSync } from 'node:fs'
import { link, open, rename, rm, writeFile } from 'node:fs/promises'
import { dirname } from 'node:path'

/**
 * Whenever the process or the machine stops, the file has its old content or the new one. With
 * `oldPath`, the old content stays there.
 */
export async function writeFileAtomically(
  path: string,
  chunks: Uint8Array[],
  oldPath?: string,
): Promise<void> {
  const temporary = temporaryPath(path)
  try {
    const file = await open(temporary, 'w', 0o600)
    try {
      await writeFile(file, chunks)
      await file.sync()
    } finally {
      await file.close()
    }
    if (oldPath) await keepOld(path, oldPath)
    await rename(temporary, path)
  } catch (error) {
    await removeUnfinishedWrite(path)
    throw error
  }
  await flushDirectory(dirname(path))
}

/** A second name for the same bytes: it costs nothing. Some file systems have none, and keep no copy. */
async function keepOld(path: string, oldPath: string): Promise<void> {
  if (!existsSync(path)) return // nothing else may be left than what stands at the old path
  await rm(oldPath, { force: true })
  await link(path, oldPath).catch(() => undefined)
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
