/** The indexer lists a pool some time after the first stake, whose coins would be missing until then. */
const pools = new Map<string, Set<string>>()

export function rememberPools(address: string, ...own: string[]): void {
  pools.set(address, new Set([...listOwnPools(address), ...own]))
}

export const listOwnPools = (address: string): Iterable<string> => pools.get(address) ?? []
