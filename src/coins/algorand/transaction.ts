import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'

/** With `optIn`, `assetReference` is the number of the asset. */
export type AlgorandTransaction = Omit<GenericTransaction, 'mode'> & {
  mode?: 'send' | 'optIn' | 'claimReward'
}

export const algorandTransactionModule = createTransactionModule<AlgorandTransaction>('algorand', {
  amounts: ['fees'],
  others: ['mode', 'assetReference'],
  describe: ({ memo, assetReference }) => [
    ...(memo ? [`  memo=${memo}`] : []),
    ...(assetReference ? [`  asset=${assetReference}`] : []),
  ],
})
