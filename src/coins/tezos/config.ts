import { activeWithStaking } from '#core/config/currency-config.ts'

export type TezosConfig = {
  /** Where a node of the chain answers. */
  node: string
  /** Reads the blocks, and tells what accounts have and did. */
  indexer: string
  /** In the smallest unit, and in units of gas and bytes. */
  fees: { minFees: number; minRevealGasLimit: number; minStorageLimit: number }
}

/** For the family's descriptor. */
export const tezosConfigDefaults = {
  config_currency_tezos: {
    status: activeWithStaking,
    node: '',
    indexer: '',
    fees: { minFees: 400, minRevealGasLimit: 1000, minStorageLimit: 0 },
  },
}
