import type { Balance, CoinApiContext } from '#core/model/coin-api.ts'
import { getDenom } from '../config.ts'
import { getBankBalance } from '../node/ask-node.ts'
import { type Holdings, readHoldings, readMoves, readRewards } from '../staking/stakes.ts'

const MOST_TRIES = 4

/** The whole balance first, then all that is bound in it, and what can be done with that. */
export async function getCosmosBalances(
  context: CoinApiContext,
  address: string,
): Promise<Balance[]> {
  const [{ free, delegations, unbondings }, rewards, moves] = await Promise.all([
    readTogether(context, address),
    readRewards(context, address),
    readMoves(context, address),
  ])
  const denom = getDenom(context.currencyId)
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
  const bound = [...delegations, ...unbondings].reduce((sum, { amount }) => sum + amount, 0n)
  return [
    { value: free + bound, asset, locked: bound },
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

/** What is staked between two questions would count twice, or not at all. */
async function readTogether(
  context: CoinApiContext,
  address: string,
): Promise<Holdings & { free: bigint }> {
  const readFree = () => getBankBalance(context, address, getDenom(context.currencyId))
  let free = await readFree()
  for (let tries = 0; tries < MOST_TRIES; tries++) {
    const holdings = await readHoldings(context, address)
    const latest = await readFree()
    if (latest === free) return { ...holdings, free }
    free = latest
  }
  throw new Error('The balance changes faster than it can be read')
}
