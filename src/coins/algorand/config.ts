import type { CurrencyConfig } from '#core/config/currency-config.ts'

export type AlgorandConfig = CurrencyConfig & {
  /** The REST service of a node, and that of an indexer, which keeps the history. */
  node: string
  indexer: string
}

/** For the family's descriptor. */
export const algorandConfigDefaults: { config_currency_algorand: AlgorandConfig } = {
  config_currency_algorand: { status: { type: 'active' }, node: '', indexer: '' },
}

/** In microALGO: each account keeps it, and once more for each asset that it accepts. */
export const BASE_RESERVE = 100_000n

/** In bytes. */
export const MEMO_MAX_LENGTH = 1024

/** Somebody with an account, to estimate fees with before the user has named a recipient. */
export const ALGORAND_ESTIMATION_RECIPIENT =
  'PSHLIWQKDEETIIBQEOTLGCT5IF7BTTOKCUULONOGVGF2HYDT2IHW3H4CCI'
