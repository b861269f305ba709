import { createAsyncCache } from '#core/async/async-cache.ts'
import type { BlockInfo, CoinApiContext } from '#core/model/coin-api.ts'
import { requireChain } from '#core/network/right-chain.ts'
import { askIndexer, askNode, type Figure } from './ask-node.ts'

type BlockRecord = {
  round: number
  timestamp: number
  'previous-block-hash'?: string
  'genesis-id'?: string
}

/** The newest round whose transactions the history has. A node may be ahead of it. */
export async function fetchLastRound(context: CoinApiContext): Promise<BlockInfo> {
  const { round } = await askIndexer<{ round: number }>(context, '/health')
  return fetchRound(context, round)
}

export async function fetchRound(context: CoinApiContext, height: number): Promise<BlockInfo> {
  const path = `/v2/blocks/${height}`
  const block = await askIndexer<BlockRecord>(context, path, { 'header-only': true })
  const { 'previous-block-hash': parent, 'genesis-id': chain } = block
  requireChain('Algorand (mainnet-v1.0)', chain && `Algorand (${chain})`)
  return {
    height: block.round,
    hash: '', // Only the next block tells it.
    time: new Date(block.timestamp * 1000),
    ...(parent && { parent: { height: block.round - 1, hash: parent } }),
  }
}

export type SendingTerms = {
  'last-round': number
  /** For a byte, in microALGO. Nothing while there is room. */
  fee: Figure
  'min-fee': Figure
}

export const fetchTerms = (context: CoinApiContext): Promise<SendingTerms> =>
  askNode(context, '/v2/transactions/params')

/** Screens need the fees at every key. */
export const fetchRecentTerms = createAsyncCache(fetchTerms, ({ currencyId }) => currencyId, {
  ttl: 10_000,
})
