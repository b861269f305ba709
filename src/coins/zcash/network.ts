export type ZcashNetwork = 'mainnet' | 'testnet'

export function getZcashNetwork(currencyId: string): ZcashNetwork {
  return currencyId === 'zcash_testnet' ? 'testnet' : 'mainnet'
}

/** Those that have a private balance. */
export function isZcashCurrencyId(currencyId: string): boolean {
  return currencyId === 'zcash' || currencyId === 'zcash_testnet'
}
