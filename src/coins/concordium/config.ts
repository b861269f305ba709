import { type CurrencyConfig, getCurrencyConfiguration } from '#core/config/currency-config.ts'

export type ConcordiumConfig = CurrencyConfig & {
  networkType: 'mainnet' | 'testnet'
  /** Knows accounts, balances and histories, and hands transactions on to the chain. */
  proxyUrl: string
  /** What the account must keep, in the smallest unit. */
  minReserve: number
  /** Of the tokens that the chain itself manages. */
  enableTokens: boolean
}

const shared = {
  status: { type: 'active' },
  unit: { name: 'ccd', code: 'CCD', magnitude: 6 },
  proxyUrl: '',
  minReserve: 0,
  enableTokens: false,
} satisfies Partial<ConcordiumConfig>

/** For the family's descriptor. */
export const concordiumConfigDefaults = {
  config_currency_concordium: { ...shared, name: 'Concordium', networkType: 'mainnet' },
  config_currency_concordium_testnet: {
    ...shared,
    name: 'Concordium (Testnet)',
    networkType: 'testnet',
  },
}

export const readConfig = (currencyId: string): ConcordiumConfig =>
  getCurrencyConfiguration<ConcordiumConfig>(currencyId)

/** The first block of each network. */
export const genesisBlocks: Record<ConcordiumConfig['networkType'], string> = {
  mainnet: '9dd9ca4d19e9393877d2c44b70f89acbfc0883c2243e5eeaecc0d1cd0503f478',
  testnet: '4221332d34e1694168c2a0c0b3fd0f273809612cb13d000d5c2e00e85f50f796',
}

/** Somebody with an account, to estimate fees with before the user has named a recipient. */
export const ESTIMATION_ADDRESS = '3a9gh23nNY3kH4k3ajaCqAbM8rcbWMor2VhEzQ6qkn2r17UU7w'

/** In bytes: with its head, a longer text does not fit the 256 that the chain takes. */
export const MEMO_MAX_LENGTH = 254

export const TOKEN_ID_MAX_LENGTH = 128
export const TOKEN_MAX_DECIMALS = 18
