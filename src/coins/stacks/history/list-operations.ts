import type { ChainOperation, Page, PageOptions } from '#core/model/coin-api.ts'
import { readRecords } from '#core/network/read-records.ts'
import { fetchStacksTransactions } from '../node/ask-indexer.ts'
import { indexerEntry } from '../node/records.ts'
import { toChainOperations } from './chain-operations.ts'
import { createTokenIds } from './token-ids.ts'

const MOST = 50

export async function listStacksOperations(
  address: string,
  { limit, order = 'desc', minHeight = 0, cursor }: PageOptions,
): Promise<Page<ChainOperation>> {
  if (limit !== undefined && limit > MOST) {
    throw new Error('limit must be <= 50 for Stacks (indexer restriction)')
  }
  if (cursor) {
    throw new Error('cursor is not supported for Stacks: the full history is fetched in one page')
  }
  const findTokenId = createTokenIds()
  const found = await fetchStacksTransactions(address, minHeight)
  const items = await readRecords('stacks', found, record => {
    const entry = indexerEntry.parse(record)
    const isOld = entry.tx.block_height < minHeight
    return isOld ? [] : toChainOperations(entry, address, findTokenId)
  })
  const direction = order === 'asc' ? 1 : -1
  const sorted = items.toSorted(
    (one, other) => direction * (one.tx.date.getTime() - other.tx.date.getTime()),
  )
  return { items: sorted.slice(0, limit) }
}
