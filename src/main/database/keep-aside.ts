import { rename } from 'node:fs/promises'

/** Moves a damaged file out of the way, so that nothing overwrites it. Gives its new path. */
export async function keepAside(path: string): Promise<string> {
  const keptAs = `${path}.damaged-${new Date().toISOString().replaceAll(':', '-')}`
  await rename(path, keptAs)
  return keptAs
}
