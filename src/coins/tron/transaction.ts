import type { BigNumber } from '#core/amounts/big-number.ts'
import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'
import type { TronVote } from './intent.ts'

export type TronMode =
  | 'send'
  | 'freeze'
  | 'unfreeze'
  | 'vote'
  | 'claimReward'
  | 'withdrawExpireUnfreeze'
  | 'unDelegateResource'
  | 'legacyUnfreeze'

export type TronTransaction = GenericTransaction & {
  mode?: TronMode
  /** The most that a token's contract may burn, in sun. What is staked counts as well. */
  feeLimit?: BigNumber
  familySpecificData?: {
    resource?: string | null
    /** In days. Today's chain knows none. */
    duration?: number
    votes?: TronVote[]
  }
}

export const tronTransactionModule = createTransactionModule<TronTransaction>('tron', {
  amounts: ['fees', 'feeLimit'],
  others: ['mode', 'familySpecificData'],
  describe: ({ familySpecificData: { resource, votes = [] } = {} }) => [
    ...(resource ? [`  resource=${resource}`] : []),
    ...votes.map(({ address, voteCount }) => `  ${voteCount}->${address}`),
  ],
})
