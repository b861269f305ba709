import { createAsyncCache } from '#core/async/async-cache.ts'
import { shareReads } from '#core/generic-bridge/reading/share-reads.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { findOnService } from '#core/network/network-errors.ts'
import { askNode, type Figure } from './ask-node.ts'

export type AssetHolding = { 'asset-id': Figure; amount: Figure | null; 'is-frozen': boolean }

export type AccountRecord = {
  /** With the rewards that nobody has claimed yet. */
  amount: Figure
  'pending-rewards': Figure
  /** What its assets and contracts keep from being sent. */
  'min-balance': Figure
  assets?: AssetHolding[]
  /** The key that owns the account, when it is not the address's own. */
  'auth-addr'?: string
}

/** An address that nobody has used yet is an empty account, too. */
export const fetchAccount = shareReads(
  (context, address): Promise<AccountRecord> => askNode(context, `/v2/accounts/${address}`),
)

/** Screens need it at every key. */
export const fetchRecentAccount = createAsyncCache(
  fetchAccount,
  ({ currencyId }, address) => `${currencyId} ${address}`,
  { ttl: 10_000 },
)

/** Undefined for an account that does not accept the asset. */
export const fetchRecentHolding = createAsyncCache(
  async (
    context: CoinApiContext,
    address: string,
    assetId: string,
  ): Promise<AssetHolding | undefined> => {
    type Answer = { 'asset-holding'?: AssetHolding }
    const path = `/v2/accounts/${address}/assets/${assetId}`
    return (await findOnService(askNode<Answer>(context, path)))?.['asset-holding']
  },
  ({ currencyId }, address, assetId) => `${currencyId} ${address} ${assetId}`,
  { ttl: 10_000 },
)

export async function fetchAssetDecimals(context: CoinApiContext, id: string): Promise<number> {
  type Answer = { params: { decimals: number } }
  return (await askNode<Answer>(context, `/v2/assets/${id}`)).params.decimals
}
