import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'

export type PolkadotMode =
  | 'send'
  | 'bond'
  | 'unbond'
  | 'rebond'
  | 'withdrawUnbonded'
  | 'setController'
  | 'nominate'
  | 'chill'
  | 'claimReward'

export type PolkadotTransaction = GenericTransaction & {
  mode?: PolkadotMode
  /** Whom to nominate; whose rewards to pay out. */
  validators?: string[]
  /** Of the rewards that are paid out. */
  era?: string | null
  /** Where the rewards of a first bond go, as the chain names it. */
  rewardDestination?: string | null
  numSlashingSpans?: number
}

export const polkadotTransactionModule = createTransactionModule<PolkadotTransaction>('polkadot', {
  amounts: ['fees'],
  others: ['mode', 'validators', 'era', 'rewardDestination', 'numSlashingSpans'],
  describe: ({ validators = [] }) => validators.map(address => `  ${address}`),
})
