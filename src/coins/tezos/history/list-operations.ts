import { z } from 'zod'
import { groupBy } from '#core/collections/group-by.ts'
import { readInTurn } from '#core/generic-bridge/reading/history-pages.ts'
import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { readRecords } from '#core/network/read-records.ts'
import { activity, findHashes, listActivity, listTransfers, transfer } from '../node/ask-indexer.ts'
import { toChainOperations, toTokenOperations } from './chain-operations.ts'

const PAGE = 100

type Options = { minHeight: number; limit: number; lastId?: string }

/** First the coins, then the tokens. */
export async function listOperations(
  context: CoinApiContext,
  address: string,
  { cursor, minHeight, limit = PAGE, order }: PageOptions,
): Promise<Page<ChainOperation>> {
  if (order === 'asc') throw new Error('ascending order is not supported')
  const at = (lastId: string | undefined) => ({ minHeight, limit, ...(lastId && { lastId }) })
  return readInTurn(
    lastId => listCoins(context, address, at(lastId)),
    lastId => listTokens(context, address, at(lastId)),
  )(cursor)
}

async function listCoins(
  context: CoinApiContext,
  address: string,
  { minHeight, ...options }: Options,
): Promise<Page<ChainOperation>> {
  const found = (await listActivity(context, address, options)).map(record => ({
    record,
    ...place.parse(record),
  }))
  const isLast = found.length < options.limit
  // The page may end between the parts of an operation, which is then left to the next one.
  const lastHash = found.findLast(({ hash }) => hash)?.hash
  const end = isLast ? 0 : found.findIndex(({ hash }) => hash === lastHash)
  const parts = found.slice(0, end > 0 ? end : found.length)
  // A part that cannot be read leaves out its whole operation: the others would tell a wrong amount.
  const groups = groupBy(parts, ({ hash, id }) => hash ?? `part ${id}`)
  const items = await readRecords('tezos', [...groups.values()], group =>
    toChainOperations(address, z.array(activity).parse(group.map(({ record }) => record))),
  )
  const last = parts.findLast(({ id }) => id !== undefined)
  const hasMore = !isLast && last && (last.level ?? minHeight) >= minHeight
  return { items, ...(hasMore && { next: String(last.id) }) }
}

/** Where a record stands in the list, whatever else it tells. */
const place = z
  .object({
    id: z.number().optional().catch(undefined),
    hash: z.string().optional().catch(undefined),
    level: z.number().optional().catch(undefined),
  })
  .catch({})

async function listTokens(
  context: CoinApiContext,
  address: string,
  { minHeight, ...options }: Options,
): Promise<Page<ChainOperation>> {
  const found = await listTransfers(context, address, { firstLevel: minHeight, ...options })
  const transfers = await readRecords('tezos', found, record => [transfer.parse(record)])
  const ids = transfers.flatMap(({ transactionId }) => transactionId ?? [])
  const hashes = await findHashes(context, [...new Set(ids)])
  const items = transfers.flatMap(one => {
    // What a contract gave out when it was made belongs to no payment.
    const hash = hashes.get(one.transactionId ?? 0)
    return hash ? toTokenOperations(address, one, hash) : []
  })
  const last = transfers.at(-1)
  return { items, ...(found.length === options.limit && last && { next: String(last.id) }) }
}
