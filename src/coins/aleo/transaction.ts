import type { BigNumber } from '#core/amounts/big-number.ts'
import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'
import type { AleoMode } from './modes.ts'

export type AleoTransaction = GenericTransaction & {
  mode?: AleoMode
  /** By commitment: private coins that must stay. */
  excludedRecords?: string[]
}

export type AleoTransactionStatus = TransactionStatus & {
  /** What comes back of the private coins. */
  change?: BigNumber
}

export const aleoTransactionModule = createTransactionModule<AleoTransaction>('aleo', {
  amounts: ['fees'],
  others: ['mode', 'excludedRecords'],
})
