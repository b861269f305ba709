import type { Balance, CoinApiContext } from '#core/model/coin-api.ts'
import { ifTold } from '#core/network/if-told.ts'
import { getDenom } from '../config.ts'
import { noRewards, readCoins, readMoves, readRewards } from '../staking/stakes.ts'

/** The whole balance first, then all that is bound in it, and what can be done with that. */
export async function getCosmosBalances(
  context: CoinApiContext,
  address: string,
): Promise<Balance[]> {
  const denom = getDenom(context.currencyId)
  const [{ free, bound }, rewards = noRewards, moves = []] = await Promise.all([
    readCoins(context, address),
    ifTold(readRewards(context, address)),
    ifTold(readMoves(context, address)),
  ])
  const { delegations, unbondings } = bound
  const asset = { type: 'native' }
  const describe = (
    state: string,
    delegate: string,
    amount: bigint,
    actions: string[] = [],
    details = {},
  ): Balance => ({
    value: amount,
    locked: amount,
    asset,
    stake: {
      uid: `${state} ${delegate}`,
      address,
      delegate,
      state,
      asset,
      amount,
      actions,
      details,
    },
  })
  const locked = [...delegations, ...unbondings].reduce((sum, { amount }) => sum + amount, 0n)
  return [
    { value: free + locked, asset, locked },
    ...delegations.map(({ validator, amount }) =>
      describe('active', validator, amount, ['undelegate', 'redelegate']),
    ),
    ...unbondings.map(({ validator, amount }) => describe('deactivating', validator, amount)),
    ...[...rewards].flatMap(([validator, coins]) => {
      const own = coins.find(coin => coin.denom === denom)?.amount ?? 0n
      const hasOthers = coins.some(coin => coin.denom !== denom)
      return coins.length > 0
        ? [describe('reward', validator, own, ['compoundReward'], { hasOthers })]
        : []
    }),
    ...moves
      .filter(({ completionDate }) => completionDate.getTime() > Date.now())
      .map(({ validatorSrcAddress: source, validatorDstAddress }) =>
        describe('moving', validatorDstAddress, 0n, [], { source }),
      ),
  ]
}
