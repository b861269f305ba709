import { readTogether, toldBalance } from '#core/generic-bridge/reading/chain-balances.ts'
import { shareReads } from '#core/generic-bridge/reading/share-reads.ts'
import type { Balance } from '#core/model/coin-api.ts'
import { TOKEN_CONTRACT } from '../address.ts'
import { readAccount } from '../node/ask-api.ts'
import { type HeldToken, listTokens } from '../node/tokens.ts'
import { computeDelegationBalance, getDelegations, toStakes } from '../staking/delegations.ts'

/** The whole balance first, then what is staked, and tokens. */
export const getMultiversxBalances = shareReads(async (context, address): Promise<Balance[]> => {
  const [{ free, bound: delegations }, tokens] = await Promise.all([
    readTogether(
      async () => (await readAccount(context, address)).balance,
      () => getDelegations(context, address),
    ),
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
})

export const toTokenAsset = (identifier: string) => ({
  type: 'esdt',
  assetReference: identifier,
  assetOwner: TOKEN_CONTRACT,
})

const toTokenBalance = ({ identifier, balance }: HeldToken): Balance =>
  toldBalance(toTokenAsset(identifier), balance)
