/** The coin families of the first generation of apps. */
export const FAMILIES = {
  BITCOIN: 'bitcoin',
  ETHEREUM: 'ethereum',
  ALGORAND: 'algorand',
  CRYPTO_ORG: 'crypto_org',
  RIPPLE: 'ripple',
  COSMOS: 'cosmos',
  TEZOS: 'tezos',
  POLKADOT: 'polkadot',
  STELLAR: 'stellar',
  TRON: 'tron',
} as const

export const FeesLevel = { Slow: 'slow', Medium: 'medium', Fast: 'fast' } as const
export const CurrencyType = {
  CryptoCurrency: 'CryptoCurrency',
  TokenCurrency: 'TokenCurrency',
} as const
export const TokenStandard = { ERC20: 'ERC20' } as const
export const DeviceModel = { Umbra: 'umbra', PelloA: 'pelloA', PelloC: 'pelloC' } as const
