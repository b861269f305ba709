import { groupBy } from '#core/generic-bridge/group-by.ts'
import { readInTurn } from '#core/generic-bridge/reading/history-pages.ts'
import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { findHashes, listActivity, listTransfers } from '../node/ask-indexer.ts'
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
  const found = await listActivity(context, address, options)
  const isLast = found.length < options.limit
  // The page may end between the parts of an operation, which is then left to the next one.
  const whole = found.filter(({ hash }) => hash !== found.at(-1)?.hash)
  const parts = isLast || whole.length === 0 ? found : whole
  const last = parts.at(-1)
  const items = [...groupBy(parts, ({ hash }) => hash).values()].flatMap(group =>
    toChainOperations(address, group),
  )
  const hasMore = !isLast && last && last.level >= minHeight
  return { items, ...(hasMore && { next: String(last.id) }) }
}

async function listTokens(
  context: CoinApiContext,
  address: string,
  { minHeight, ...options }: Options,
): Promise<Page<ChainOperation>> {
  const found = await listTransfers(context, address, { firstLevel: minHeight, ...options })
  const ids = found.flatMap(({ transactionId }) => transactionId ?? [])
  const hashes = await findHashes(context, [...new Set(ids)])
  const items = found.flatMap(transfer => {
    // What a contract gave out when it was made belongs to no payment.
    const hash = hashes.get(transfer.transactionId ?? 0)
    return hash ? toTokenOperations(address, transfer, hash) : []
  })
  return { items, ...(found.length === options.limit && { next: String(found.at(-1)?.id) }) }
}
