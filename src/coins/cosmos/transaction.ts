import type { BigNumber } from '#core/amounts/big-number.ts'
import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'

export type CosmosMode =
  'send' | 'delegate' | 'undelegate' | 'redelegate' | 'claimReward' | 'compoundReward'

/** `valAddress` is the validator that a stake is with; `dstValAddress` the one that it moves to. */
export type CosmosTransaction = GenericTransaction & {
  mode?: CosmosMode
  gas?: BigNumber | null
}

export const cosmosTransactionModule = createTransactionModule<CosmosTransaction>('cosmos', {
  amounts: ['fees', 'gas'],
  others: ['mode', 'valAddress', 'dstValAddress'],
  describe: ({ valAddress, dstValAddress }) => [
    ...(valAddress ? [`  validator=${valAddress}`] : []),
    ...(dstValAddress ? [`  to=${dstValAddress}`] : []),
  ],
})
