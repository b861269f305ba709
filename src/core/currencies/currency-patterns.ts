/** Stands for all currencies. */
export const EVERYTHING = '**'
/** "ethereum/**" stands for Ether and for all tokens on its chain. */
const ALL_BELOW = '/**'

/** Whether an id stands among ids and patterns, or within one of these. */
export function isCurrencyAmong(patterns: readonly string[], currencyId: string): boolean {
  return patterns.some(pattern => {
    if (pattern === EVERYTHING || pattern === currencyId) return true
    const chain = getChainOfPattern(pattern)
    return chain !== undefined && (chain === currencyId || currencyId.startsWith(`${chain}/`))
  })
}

export function getChainOfPattern(pattern: string): string | undefined {
  return pattern.endsWith(ALL_BELOW) ? pattern.slice(0, -ALL_BELOW.length) : undefined
}
