import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'
import type { AleoMode } from './modes.ts'

export type AleoTransaction = GenericTransaction & { mode?: AleoMode }

export const aleoTransactionModule = createTransactionModule<AleoTransaction>('aleo', {
  amounts: ['fees'],
  others: ['mode'],
})
