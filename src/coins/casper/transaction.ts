import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'

/** The transfer's id is its memo. It stays text: a number would lose its last digits. */
export type CasperTransaction = GenericTransaction

export const casperTransactionModule = createTransactionModule<CasperTransaction>('casper', {
  amounts: ['fees'],
  others: ['mode'],
})
