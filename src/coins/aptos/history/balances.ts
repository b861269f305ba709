import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import { getEnv } from '#core/env/env.ts'
import type { Balance, CoinApiContext } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { isHttpError, isOutage } from '#core/network/network-errors.ts'
import { normalizeAptosAddress } from '../address.ts'
import { askIndexer } from '../node/ask-indexer.ts'
import { view } from '../node/ask-node.ts'
import { type Position, readCoins } from '../staking/positions.ts'
import { isApt, toAsset } from '../token-assets.ts'

/** First the coins, then the stakes, which are part of the balance, then the tokens. */
export async function getAptosBalances(
  context: CoinApiContext,
  address: string,
): Promise<Balance[]> {
  const [{ free: value, bound: positions }, tokens] = await Promise.all([
    readCoins(context, address),
    getEnv('APTOS_ENABLE_TOKENS') ? listTokens(context, address) : [],
  ])
  return [{ value, asset: { type: 'native' } }, ...positions.map(toStakedBalance), ...tokens]
}

function toStakedBalance(position: Position): Balance {
  const { pool, active, inactive, pendingInactive } = position
  const value = active + inactive + pendingInactive
  const asset = { type: 'native' }
  return {
    value,
    asset,
    locked: value,
    stake: {
      uid: pool,
      address: pool,
      delegate: pool,
      state: active > 0n ? 'active' : 'inactive',
      asset,
      amount: value,
      actions: [],
      details: position,
    },
  }
}

type TokenRows = {
  current_fungible_asset_balances: {
    asset_type: string | null
    amount: string | number | null
    is_frozen: boolean | null
  }[]
}

async function listTokens(context: CoinApiContext, address: string): Promise<Balance[]> {
  const rows = await askIndexer<TokenRows>(
    context,
    `query Tokens($address: String!) {
      current_fungible_asset_balances(
        where: { owner_address: { _eq: $address }, is_primary: { _eq: true }, amount: { _gt: "0" } }
      ) { asset_type amount is_frozen }
    }`,
    { address: normalizeAptosAddress(address) },
  )
  const balances = await mapWithConcurrencyLimit(
    5,
    rows.current_fungible_asset_balances,
    async ({ asset_type: id, amount, is_frozen: isFrozen }): Promise<Balance[]> => {
      // Left out, a token that the user has would read 0.
      if (!id) throw new Error('The indexer tells a balance and not of what')
      if (isApt(id)) return []
      const asset = toAsset(id)
      // The indexer writes numbers, and the largest ones lose their last digits on the way.
      const isExact = amount !== null && Number.isSafeInteger(Number(amount))
      const value = isExact
        ? exactNumber.parse(amount)
        : await readTokenBalance(context, address, id)
      if (value === undefined) return [{ value: 0n, asset, isUntold: true }]
      return [{ value, asset, ...(isFrozen && { locked: value }) }]
    },
  )
  return balances.flat()
}

/** Nothing when the token's own code refuses to tell. */
async function readTokenBalance(
  context: CoinApiContext,
  address: string,
  id: string,
): Promise<bigint | undefined> {
  try {
    const [amount] = id.includes('::')
      ? await view(context, '0x1::coin::balance', [address], [id])
      : await view(
          context,
          '0x1::primary_fungible_store::balance',
          [address, id],
          ['0x1::fungible_asset::Metadata'],
        )
    return exactNumber.parse(amount)
  } catch (error) {
    if (isHttpError(error) && !isOutage(error)) return undefined
    throw error
  }
}
