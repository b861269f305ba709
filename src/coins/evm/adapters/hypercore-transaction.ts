import { BigNumber } from '#core/amounts/big-number.ts'
import {
  formatTransactionStatus,
  fromTransactionCommonRaw,
  fromTransactionStatusRaw,
  toTransactionCommonRaw,
  toTransactionStatusRaw,
} from '#core/bridge-builders/transaction-record.ts'
import type { TransactionModule } from '#core/model/coin-module-descriptor.ts'
import type { TransactionCommon, TransactionCommonRaw } from '#core/model/transaction.ts'

type HypercoreTransaction = TransactionCommon & { mode?: string; fees: BigNumber | null }
type HypercoreTransactionRaw = TransactionCommonRaw & { mode?: string; fees: string | null }

/** Its accounts only hold: nothing is sent from them. */
export const hypercoreTransactionModule: TransactionModule<
  HypercoreTransaction,
  HypercoreTransactionRaw
> = {
  toTransactionRaw: ({ family, mode, fees, ...common }) => ({
    ...toTransactionCommonRaw(common),
    family,
    mode,
    fees: fees?.toFixed() ?? null,
  }),
  fromTransactionRaw: ({ family, mode, fees, ...common }) => ({
    ...fromTransactionCommonRaw(common),
    family,
    mode,
    fees: fees ? new BigNumber(fees) : null,
  }),
  toTransactionStatusRaw,
  fromTransactionStatusRaw,
  formatTransaction: () => 'HyperCore transaction (no send flow)',
  formatTransactionStatus,
}
