/** An input or output as the explorer gives it. */
type End = { address?: string; value?: string }

/** In satoshis. */
export function sumOf(ends: End[]): bigint {
  return ends.reduce((sum, { value = '0' }) => sum + BigInt(value), 0n)
}

export function listAddresses(ends: End[]): string[] {
  return [...new Set(ends.flatMap(({ address }) => address ?? []))]
}
