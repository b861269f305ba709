import type { SandboxFamily } from './family.ts'

const loaders = import.meta.glob<SandboxFamily>(['./families/*.ts', '!./families/*.test.ts'])

/** By the name of the file: a family is added by adding one. */
export async function loadFamilies(): Promise<Map<string, SandboxFamily>> {
  const families = new Map<string, SandboxFamily>()
  // One after the other: Node fails where two libraries load a third at once, one of them by `require`.
  for (const [path, load] of Object.entries(loaders)) {
    families.set(path.slice('./families/'.length, -'.ts'.length), await load())
  }
  return families
}
