import { readInTurn } from '#core/generic-bridge/reading/history-pages.ts'
import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { askIndexer } from '../node/ask-indexer.ts'
import {
  type ExtrinsicParameters,
  type ExtrinsicRecord,
  type RewardRecord,
  type TransferRecord,
  toExtrinsicOperation,
  toRewardOperation,
  toTransferOperations,
} from './chain-operations.ts'

const LARGEST_PAGE = 100
const LAST_BLOCK = 4_294_967_295

/**
 * Payments first, then all that the account has signed, since that costs fees, then what its stakes
 * have brought.
 */
export async function listOperations(
  context: CoinApiContext,
  address: string,
  { minHeight, cursor, limit = LARGEST_PAGE }: PageOptions,
): Promise<Page<ChainOperation>> {
  const row = Math.min(limit, LARGEST_PAGE)
  const range = minHeight > 0 ? { block_range: `${minHeight}-${LAST_BLOCK}` } : {}

  /** Its lists are null when they are empty. */
  const list =
    <Item>(
      path: string,
      member: string,
      convert: (items: Item[]) => ChainOperation[] | Promise<ChainOperation[]>,
    ) =>
    async (place = '0'): Promise<Page<ChainOperation>> => {
      const page = Number(place)
      const query = { address, row, page, ...range }
      const answer = await askIndexer<Record<string, Item[] | null>>(context, path, query)
      const items = answer?.[member] ?? []
      return {
        items: await convert(items),
        ...(items.length === row && { next: String(page + 1) }),
      }
    }

  const readPage = readInTurn<ChainOperation>(
    list<TransferRecord>('/api/v2/scan/transfers', 'transfers', items =>
      items.flatMap(item => toTransferOperations(address, item)),
    ),
    list<ExtrinsicRecord>('/api/v2/scan/extrinsics', 'extrinsics', async items => {
      const parameters = await readParameters(context, items)
      return items.map(item =>
        toExtrinsicOperation(
          context.currencyId,
          address,
          item,
          parameters.get(item.extrinsic_index),
        ),
      )
    }),
    list<RewardRecord>('/api/v2/scan/account/reward_slash', 'list', items =>
      items.map(item => toRewardOperation(address, item)),
    ),
  )
  return readPage(cursor)
}

type ParametersOf = { extrinsic_index: string; params: ExtrinsicParameters | null }

async function readParameters(context: CoinApiContext, items: ExtrinsicRecord[]) {
  const indexes = items
    .filter(({ call_module }) => call_module === 'staking')
    .map(({ extrinsic_index }) => extrinsic_index)
  if (indexes.length === 0) return new Map<string, ExtrinsicParameters>()
  const found = await askIndexer<ParametersOf[]>(context, '/api/scan/extrinsic/params', {
    extrinsic_index: indexes,
  })
  return new Map(
    (found ?? []).map(({ extrinsic_index, params }) => [extrinsic_index, params ?? []]),
  )
}
