import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'
import type { StacksFamilyData } from './intent.ts'

export type StacksMode = 'send' | 'delegate' | 'extend' | 'undelegate'

/** `valAddress` is the pool that a stake is with. */
export type StacksTransaction = GenericTransaction & {
  mode?: StacksMode
  familySpecificData?: StacksFamilyData
}

export const stacksTransactionModule = createTransactionModule<StacksTransaction>('stacks', {
  amounts: ['fees'],
  others: ['mode', 'valAddress', 'familySpecificData', 'assetReference', 'assetOwner'],
  describe: ({ valAddress }) => (valAddress ? [`  pool=${valAddress}`] : []),
})
