import type { SandboxFamily } from './family.ts'

const loaders = import.meta.glob<SandboxFamily>(['./families/*.ts', '!./families/*.test.ts'])

/** By the name of the file: a family is added by adding one. */
export async function loadFamilies(): Promise<Map<string, SandboxFamily>> {
  const entries = Object.entries(loaders).map(async ([path, load]) => {
    const name = path.slice('./families/'.length, -'.ts'.length)
    return [name, await load()] as const
  })
  return new Map(await Promise.all(entries))
}
