import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'

export type ConcordiumTransaction = GenericTransaction

export const concordiumTransactionModule = createTransactionModule<ConcordiumTransaction>(
  'concordium',
  { amounts: ['fees'], describe: ({ memo }) => (memo ? [`  memo=${memo}`] : []) },
)
