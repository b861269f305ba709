import type { GenericBridgeHooks } from '#core/model/coin-api.ts'
import { getResources, isFirstBond, type PolkadotAccount } from '../account.ts'
import { BLOCK_MILLISECONDS } from '../config.ts'
import type { PolkadotData } from '../intent.ts'
import type { PolkadotAccountInfo } from '../staking/resources.ts'
import type { PolkadotTransaction } from '../transaction.ts'
import { LIFETIME_BLOCKS } from './encode-transaction.ts'

export const polkadotBridgeHooks: GenericBridgeHooks = {
  newTransaction: () => ({
    mode: 'send',
    validators: [],
    era: null,
    rewardDestination: null,
    numSlashingSpans: 0,
  }),
  modes: {
    bond: ['BOND', 'spent'],
    unbond: ['UNBOND', 'kept'],
    // It earns again, and stays bonded all the time.
    rebond: ['BOND', 'kept'],
    withdrawUnbonded: ['WITHDRAW_UNBONDED', 'none'],
    setController: ['SET_CONTROLLER', 'none'],
    nominate: ['NOMINATE', 'none'],
    chill: ['CHILL', 'none'],
    claimReward: ['REWARD_PAYOUT', 'none'],
  },
  buildIntentData(transaction: PolkadotTransaction, account): PolkadotData {
    const { validators = [], rewardDestination = null, numSlashingSpans = 0, era } = transaction
    return {
      type: 'polkadot',
      isFirstBond: isFirstBond(account),
      validators,
      rewardDestination,
      numSlashingSpans,
      era: era ?? null,
    }
  },
  describeOptimisticOperation(mode, account, { amount, validators = [] }: PolkadotTransaction) {
    const { unlockedBalance } = getResources(account) ?? {}
    return {
      ...(mode === 'unbond' && { value: amount }),
      extra: {
        ...(mode === 'send' && { transferAmount: amount.toFixed() }),
        ...(validators.length > 0 && { validators }),
        ...((mode === 'bond' || mode === 'rebond') && { bondedAmount: amount.toFixed() }),
        ...(mode === 'unbond' && { unbondedAmount: amount.toFixed() }),
        ...(mode === 'withdrawUnbonded' && { withdrawUnbondedAmount: unlockedBalance?.toFixed() }),
      },
    }
  },
  buildAccountShape(account, info): Partial<PolkadotAccount> {
    const { resources } = info as PolkadotAccountInfo
    const nominations = resources.nominations ?? (account && getResources(account)?.nominations)
    return { polkadotResources: { ...resources, ...(nominations && { nominations }) } }
  },
  // What older versions stored names no validators with rewards.
  syncVersion: '1',
  // Afterwards, the number of a lost transaction is free again.
  signatureLifetime: LIFETIME_BLOCKS * BLOCK_MILLISECONDS,
}
