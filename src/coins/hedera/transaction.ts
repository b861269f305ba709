import type { BigNumber } from '#core/amounts/big-number.ts'
import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'

export type HederaMode =
  'send' | 'tokenAssociate' | 'delegate' | 'undelegate' | 'redelegate' | 'claimReward'

/** With `tokenAssociate`, `assetReference` is the token; `valId` is the number of a node. */
export type HederaTransaction = GenericTransaction & {
  mode?: HederaMode
  /** Of a call of a token's contract. */
  gasLimit?: BigNumber
  /** What the token's issuer takes of the coin; a part of `fees`. */
  tokenFee?: BigNumber
}

export const hederaTransactionModule = createTransactionModule<HederaTransaction>('hedera', {
  amounts: ['fees', 'gasLimit', 'tokenFee'],
  others: ['mode', 'valId', 'assetReference'],
  describe: ({ memo, valId, assetReference }) => [
    ...(memo ? [`  memo=${memo}`] : []),
    ...(valId ? [`  node=${valId}`] : []),
    ...(assetReference ? [`  token=${assetReference}`] : []),
  ],
})
