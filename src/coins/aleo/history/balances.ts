import { createAsyncCache } from '#core/async/async-cache.ts'
import type { Balance, BalanceOptions, Stake } from '#core/model/coin-api.ts'
import { hasAleoTokens } from '../config.ts'
import { getLatestHeight, readInteger, readMapping } from '../node/ask-node.ts'
import { getStakingPosition } from '../staking/position.ts'
import { listValidators } from '../staking/validators.ts'
import { getTokenBalances } from './token-balances.ts'

const asset = { type: 'native' }

/** What everybody can see: the coins with those that are staked, then each stake, then the tokens. */
export async function getPublicBalances(
  currencyId: string,
  address: string,
  options?: BalanceOptions,
): Promise<Balance[]> {
  const [coins = '0', stakes, tokens] = await Promise.all([
    readMapping(currencyId, 'account', address),
    getStakes(currencyId, address),
    hasAleoTokens(currencyId) ? getTokenBalances(currencyId, address, options) : [],
  ])
  const locked = stakes.reduce((sum, { amount }) => sum + amount, 0n)
  return [
    { value: readInteger(coins) + locked, asset, locked },
    ...stakes.map(stake => ({ value: stake.amount, asset, stake })),
    ...tokens,
  ]
}

/** About so many milliseconds. */
const BLOCK_TIME = 3000

/** Each sync asks twice: for the balance, and for the stakes themselves. */
export const getStakes = createAsyncCache(readStakes, undefined, { ttl: 1000 })

async function readStakes(currencyId: string, address: string): Promise<Stake[]> {
  const [position, height] = await Promise.all([
    getStakingPosition(currencyId, address),
    getLatestHeight(currencyId),
  ])
  const { bonded, validator, unbonding, unbondingHeight = 0, withdrawalAddress } = position
  const isFree = height >= unbondingHeight
  const isEarning = bonded > 0n && (await earnsRewards(currencyId, validator))
  const stakes: Stake[] = [
    {
      uid: `${address}:bonded`,
      address,
      asset,
      state: 'active',
      amount: bonded,
      ...(validator && { delegate: validator }),
      actions: withdrawalAddress ? [] : ['unbond_public'],
      details: { status: isEarning ? 'bonded' : 'inactive', withdrawalAddress },
    },
    {
      uid: `${address}:unbonding`,
      address,
      asset,
      state: isFree ? 'withdrawable' : 'deactivating',
      amount: unbonding,
      actions: isFree && !withdrawalAddress ? ['claim_unbond_public'] : [],
      details: { withdrawalAddress },
      stateUpdatedAt: new Date(Date.now() + (unbondingHeight - height) * BLOCK_TIME),
    },
  ]
  return stakes.filter(({ amount }) => amount > 0n)
}

/** Who has left the committee, has too much or keeps everything brings nothing. */
async function earnsRewards(currencyId: string, validator?: string): Promise<boolean> {
  const { items } = await listValidators(currencyId)
  return items.some(({ address, apy = 0 }) => address === validator && apy > 0)
}
