import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'
import type { StakingMode } from './staking/positions.ts'

/** Decimal texts. */
export type GasOptions = { maxGasAmount: string; gasUnitPrice: string }

/** Names of errors by field, which the last estimate has found. */
export type EstimateErrors = { maxGasAmount?: string }

export type AptosTransaction = GenericTransaction & {
  /** The recipient of a stake is the pool. */
  mode?: 'send' | StakingMode
  options?: GasOptions
  errors?: EstimateErrors
}

export const aptosTransactionModule = createTransactionModule<AptosTransaction>('aptos', {
  amounts: ['fees'],
  others: ['mode', 'options', 'errors'],
})
