import type { Balance, CoinApiContext } from '#core/model/coin-api.ts'
import { TOKEN_CONTRACT } from '../address.ts'
import { getAccount } from '../node/ask-api.ts'
import { type HeldToken, listTokens } from '../node/tokens.ts'
import {
  computeDelegationBalance,
  type Delegation,
  getDelegations,
  toStakes,
} from '../staking/delegations.ts'

/** The whole balance first, then what is staked, and tokens. */
export async function getMultiversxBalances(
  context: CoinApiContext,
  address: string,
): Promise<Balance[]> {
  const [{ free, delegations }, tokens] = await Promise.all([
    readTogether(context, address),
    listTokens(context, address),
  ])
  const asset = { type: 'native' }
  const locked = computeDelegationBalance(delegations)
  const stakes = delegations.flatMap(delegation => toStakes(address, delegation))
  return [
    { value: free + locked, asset, ...(locked > 0n && { locked }) },
    ...stakes.map(stake => ({ value: stake.amount, asset, stake })),
    ...tokens.map(toTokenBalance),
  ]
}

export const toTokenAsset = (identifier: string) => ({
  type: 'esdt',
  assetReference: identifier,
  assetOwner: TOKEN_CONTRACT,
})

const toTokenBalance = ({ identifier, balance }: HeldToken): Balance => ({
  value: balance ?? 0n,
  asset: toTokenAsset(identifier),
})

const MOST_TRIES = 4

/** What is staked between two questions would count twice, or not at all. */
async function readTogether(
  context: CoinApiContext,
  address: string,
): Promise<{ free: bigint; delegations: Delegation[] }> {
  let { balance: free } = await getAccount(context, address)
  for (let tries = 0; tries < MOST_TRIES; tries++) {
    const delegations = await getDelegations(context, address)
    const { balance } = await getAccount(context, address)
    if (balance === free) return { free, delegations }
    free = balance
  }
  throw new Error('The balance changes faster than it can be read')
}
