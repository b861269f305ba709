import { emptyStakingResources } from '#core/accounts/staking-resources.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import type { Account } from '#core/model/account.ts'
import type { GenericBridgeHooks } from '#core/model/coin-api.ts'
import type { StakingResources } from '#core/model/staking.ts'
import { ifTold } from '#core/network/if-told.ts'
import type { CosmosDelegation } from '../account.ts'
import { getDenom } from '../config.ts'
import { readMoves, readRewards } from '../staking/stakes.ts'
import type { CosmosTransaction } from '../transaction.ts'
import { signRawOperation } from './sign-raw-operation.ts'

/** Without an answer, they are unknown and not 0. */
function keepRewards(resources: StakingResources, known: StakingResources): StakingResources {
  const delegations = resources.delegations.map((delegation): CosmosDelegation => {
    const before: CosmosDelegation | undefined = known.delegations.find(
      ({ validatorAddress }) => validatorAddress === delegation.validatorAddress,
    )
    if (!before) return delegation
    const { pendingRewards, otherRewards } = before
    return { ...delegation, pendingRewards, ...(otherRewards && { otherRewards }) }
  })
  const pendingRewardsBalance = BigNumber.sum(0, ...delegations.map(one => one.pendingRewards))
  return { ...resources, delegations, pendingRewardsBalance }
}

export const cosmosBridgeHooks: GenericBridgeHooks = {
  newTransaction: () => ({ mode: 'send', gas: null }),
  modes: { compoundReward: ['REWARD', 'kept'] },
  feeAmounts: ['gas'],
  describeOptimisticOperation(mode, { freshAddress }, transaction: CosmosTransaction) {
    const { valAddress = '', dstValAddress, amount } = transaction
    if (mode === 'send') return undefined
    if (mode === 'claimReward' || mode === 'compoundReward') {
      return { senders: [valAddress], recipients: [freshAddress] }
    }
    const address = dstValAddress ?? valAddress
    return {
      recipients: [address],
      extra: {
        validators: [{ address, amount: amount.toFixed() }],
        ...(dstValAddress && { sourceValidator: valAddress }),
      },
    }
  },

  stakingSupported: true,
  async enrichStakingResources(currency, address, account, resources) {
    const context = createCoinApiContext(currency.id)
    const known = account?.stakingResources ?? emptyStakingResources()
    const [redelegations = known.redelegations, rewards] = await Promise.all([
      ifTold(readMoves(context, address)),
      ifTold(readRewards(context, address)),
    ])
    if (!rewards) return { ...keepRewards(resources, known), redelegations }
    const denom = getDenom(currency.id)
    const delegations = resources.delegations.map((delegation): CosmosDelegation => {
      const others = (rewards.get(delegation.validatorAddress) ?? [])
        .filter(coin => coin.denom !== denom)
        .map(coin => [coin.denom, String(coin.amount)])
      return others.length > 0
        ? { ...delegation, otherRewards: Object.fromEntries(others) }
        : delegation
    })
    return { ...resources, delegations, redelegations }
  },
  buildAccountShape: (_account, { sequence }) =>
    ({
      sequence,
      // Nodes forget old transactions. Who has only received has sent none.
      ...(Number(sequence) > 0 && { used: true }),
    }) as Partial<Account>,

  signRawOperation,
  // What older versions stored left out some records, and named accounts of the chain as recipients.
  syncVersion: '2',
}
