import { chmod, mkdir, stat } from 'node:fs/promises'

const OTHERS = 0o077
/** Where everybody has files, such as /tmp. */
const SHARED = 0o1000

/** For what only this user may read, also where an earlier version has let others look in. */
export async function makePrivateDirectory(path: string): Promise<void> {
  await mkdir(path, { recursive: true, mode: 0o700 })
  const { mode } = await stat(path)
  if (mode & OTHERS && !(mode & SHARED)) await chmod(path, mode & 0o700)
}
