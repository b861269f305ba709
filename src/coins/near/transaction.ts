import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'

export type NearMode = 'send' | 'stake' | 'unstake' | 'withdraw'

/** `recipient` is the pool in all modes but "send". */
export type NearTransaction = GenericTransaction & { mode?: NearMode }

export const nearTransactionModule = createTransactionModule<NearTransaction>('near', {
  amounts: ['fees'],
  others: ['mode'],
})
