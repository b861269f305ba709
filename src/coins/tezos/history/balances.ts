import { toldBalance } from '#core/generic-bridge/reading/chain-balances.ts'
import type { Balance, CoinApiContext } from '#core/model/coin-api.ts'
import { findAccount, listTokenBalances } from '../node/ask-indexer.ts'
import { getLocked, isDelegation, readStakes } from '../staking/stakes.ts'
import { toAsset } from '../tokens.ts'

const asset = { type: 'native' }

/** The first entry is the whole of the coin; stakes tell what can be done with its parts. */
export async function getTezosBalances(
  context: CoinApiContext,
  address: string,
): Promise<Balance[]> {
  const [account, tokens] = await Promise.all([
    findAccount(context, address),
    listTokenBalances(context, address),
  ])
  const held = tokens.map(({ balance, token }) => toldBalance(toAsset(token, address), balance))
  if (!account) return [{ value: 0n, asset }, ...held]
  const stakes = await readStakes(context, address, account)
  return [
    { value: account.balance, asset, locked: getLocked(account) },
    // Delegated coins are free, and leave without a word to the baker.
    ...stakes.map(stake => ({ value: isDelegation(stake) ? 0n : stake.amount, asset, stake })),
    ...held,
  ]
}
