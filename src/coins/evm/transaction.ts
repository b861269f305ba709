import type { BigNumber } from '#core/amounts/big-number.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'

/** Used until a node has estimated: what a plain payment needs. */
export const DEFAULT_GAS_LIMIT = 21_000
/** Of a transaction that has no number yet. */
export const DEFAULT_NONCE = -1

export const TransactionType = { legacy: 0, eip1559: 2 } as const
export type TransactionType = (typeof TransactionType)[keyof typeof TransactionType]

export const GAS_SPEEDS = ['slow', 'medium', 'fast'] as const
export type GasSpeed = (typeof GAS_SPEEDS)[number]
export type FeesStrategy = GasSpeed | 'custom'

export function isFeesStrategy(value: unknown): value is FeesStrategy {
  return value === 'custom' || GAS_SPEEDS.some(speed => speed === value)
}

/** Wei for each unit of gas. A legacy price stands alone, the three others stand together. */
export type FeeData = {
  gasPrice: BigNumber | null
  maxFeePerGas: BigNumber | null
  maxPriorityFeePerGas: BigNumber | null
  nextBaseFee: BigNumber | null
}
export type GasOptions = Record<GasSpeed, FeeData>

export type EvmTransaction = GenericTransaction & {
  family: 'evm'
  /** "send", or what is done with a stake. */
  mode: string
  chainId: number
  nonce: number
  /** The estimate. */
  gasLimit: BigNumber
  /** The user's own, which holds over the estimate. */
  customGasLimit?: BigNumber
  feesStrategy?: FeesStrategy | null
  type: TransactionType
  gasPrice?: BigNumber
  maxFeePerGas?: BigNumber
  maxPriorityFeePerGas?: BigNumber
  /** What a rollup charges for the data, beside the gas. */
  additionalFees?: BigNumber
  data?: Uint8Array
  nft?: { tokenId: string; contract: string; quantity: BigNumber; collectionName: string }
  gasOptions?: GasOptions
  sponsored?: boolean
}

export type EvmTransactionStatus = TransactionStatus & { totalFees: BigNumber }
