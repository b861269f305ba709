import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import type { Account } from '#core/model/account.ts'
import type { GenericBridgeHooks } from '#core/model/coin-api.ts'
import type { CosmosDelegation } from '../account.ts'
import { getDenom } from '../config.ts'
import { readMoves, readRewards } from '../staking/stakes.ts'
import type { CosmosTransaction } from '../transaction.ts'
import { signRawOperation } from './sign-raw-operation.ts'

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
  async enrichStakingResources(currency, address, _account, resources) {
    const context = createCoinApiContext(currency.id)
    const [redelegations, rewards] = await Promise.all([
      readMoves(context, address),
      readRewards(context, address),
    ])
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
  buildAccountShape: (_account, { sequence }) => ({ sequence }) as Partial<Account>,

  signRawOperation,
  // What older versions stored left out some records, and named accounts of the chain as recipients.
  syncVersion: '2',
}
