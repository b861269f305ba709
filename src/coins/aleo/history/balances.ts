import type { Balance } from '#core/model/coin-api.ts'
import { getLatestHeight, readInteger, readMapping } from '../node/ask-node.ts'
import { getStakingPosition, type StakingPosition } from '../staking/position.ts'

const asset = { type: 'native' }

/** What everybody can see: the coins with those that are staked, then each stake. */
export async function getPublicBalances(currencyId: string, address: string): Promise<Balance[]> {
  const [coins = '0', position, height] = await Promise.all([
    readMapping(currencyId, 'account', address),
    getStakingPosition(currencyId, address),
    getLatestHeight(currencyId),
  ])
  const locked = position.bonded + position.unbonding
  return [
    { value: readInteger(coins) + locked, asset, locked },
    ...toStakes(address, position, height),
  ]
}

/** About so many milliseconds. */
const BLOCK_TIME = 3000

function toStakes(
  address: string,
  { bonded, validator, unbonding, unbondingHeight = 0 }: StakingPosition,
  height: number,
): Balance[] {
  const isFree = height >= unbondingHeight
  const stakes = [
    { state: 'active', amount: bonded, delegate: validator, actions: ['unbond_public'] },
    {
      state: isFree ? 'withdrawable' : 'deactivating',
      amount: unbonding,
      actions: isFree ? ['claim_unbond_public'] : [],
      stateUpdatedAt: new Date(Date.now() + (unbondingHeight - height) * BLOCK_TIME),
    },
  ]
  return stakes
    .filter(({ amount }) => amount > 0n)
    .map(({ delegate, ...stake }) => ({
      value: stake.amount,
      asset,
      stake: {
        ...stake,
        uid: `${address}:${stake.state === 'active' ? 'bonded' : 'unbonding'}`,
        address,
        asset,
        ...(delegate && { delegate }),
      },
    }))
}
