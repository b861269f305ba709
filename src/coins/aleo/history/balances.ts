import { shareReads } from '#core/generic-bridge/reading/share-reads.ts'
import type { Balance, BalanceOptions, CoinApiContext, Stake } from '#core/model/coin-api.ts'
import { ifTold } from '#core/network/if-told.ts'
import { hasAleoTokens } from '../config.ts'
import { getLatestHeight } from '../node/ask-node.ts'
import { getPosition } from '../staking/position.ts'
import { listValidators } from '../staking/validators.ts'
import { getTokenBalances } from './token-balances.ts'

const asset = { type: 'native' }

/** What everybody can see: the coins with those that are staked, then each stake, then the tokens. */
export async function getPublicBalances(
  context: CoinApiContext,
  address: string,
  options?: BalanceOptions,
): Promise<Balance[]> {
  const { currencyId } = context
  const [{ free, stakes }, tokens] = await Promise.all([
    readCoins(context, address),
    hasAleoTokens(currencyId) ? getTokenBalances(currencyId, address, options) : [],
  ])
  const locked = stakes.reduce((sum, { amount }) => sum + amount, 0n)
  return [
    { value: free + locked, asset, locked },
    ...stakes.map(stake => ({ value: stake.amount, asset, stake })),
    ...tokens,
  ]
}

/** About so many milliseconds. */
const BLOCK_TIME = 3000

type Coins = { free: bigint; stakes: Stake[] }

/** The balance and the list of stakes are made of one answer. */
export const readCoins = shareReads(async ({ currencyId }, address): Promise<Coins> => {
  const [position, height] = await Promise.all([
    getPosition(currencyId, address),
    getLatestHeight(currencyId),
  ])
  const { free, bonded, validator, unbonding, unbondingHeight = 0, withdrawalAddress } = position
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
  return { free, stakes: stakes.filter(({ amount }) => amount > 0n) }
})

/** Who has left the committee, has too much or keeps everything brings nothing. */
async function earnsRewards(currencyId: string, validator?: string): Promise<boolean> {
  const known = await ifTold(listValidators(currencyId))
  return !known || known.items.some(({ address, apy = 0 }) => address === validator && apy > 0)
}
