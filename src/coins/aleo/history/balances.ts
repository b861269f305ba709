import type { Balance, Stake } from '#core/model/coin-api.ts'
import { getLatestHeight, readInteger, readMapping } from '../node/ask-node.ts'
import { getStakingPosition } from '../staking/position.ts'

const asset = { type: 'native' }

/** What everybody can see: the coins with those that are staked, then each stake. */
export async function getPublicBalances(currencyId: string, address: string): Promise<Balance[]> {
  const [coins = '0', stakes] = await Promise.all([
    readMapping(currencyId, 'account', address),
    getStakes(currencyId, address),
  ])
  const locked = stakes.reduce((sum, { amount }) => sum + amount, 0n)
  return [
    { value: readInteger(coins) + locked, asset, locked },
    ...stakes.map(stake => ({ value: stake.amount, asset, stake })),
  ]
}

/** About so many milliseconds. */
const BLOCK_TIME = 3000

export async function getStakes(currencyId: string, address: string): Promise<Stake[]> {
  const [{ bonded, validator, unbonding, unbondingHeight = 0 }, height] = await Promise.all([
    getStakingPosition(currencyId, address),
    getLatestHeight(currencyId),
  ])
  const isFree = height >= unbondingHeight
  const stakes: Stake[] = [
    {
      uid: `${address}:bonded`,
      address,
      asset,
      state: 'active',
      amount: bonded,
      ...(validator && { delegate: validator }),
      actions: ['unbond_public'],
    },
    {
      uid: `${address}:unbonding`,
      address,
      asset,
      state: isFree ? 'withdrawable' : 'deactivating',
      amount: unbonding,
      actions: isFree ? ['claim_unbond_public'] : [],
      stateUpdatedAt: new Date(Date.now() + (unbondingHeight - height) * BLOCK_TIME),
    },
  ]
  return stakes.filter(({ amount }) => amount > 0n)
}
