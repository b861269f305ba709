import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { fetchTransactions, PAGE_SIZE, type TransactionRecord } from '../node/transactions.ts'
import { toChainOperations } from './chain-operations.ts'

/** The service counts no further. What is older has to be asked for by its time. */
const LONGEST_LIST = 10_000

/** The cursor is the place in the list, and the time before which the list begins. */
export async function listOperations(
  context: CoinApiContext,
  address: string,
  { cursor = '0', minHeight = 0, order }: PageOptions,
): Promise<Page<ChainOperation>> {
  if (order === 'asc') throw new Error('ascending order is not supported')
  const [from = 0, before] = cursor.split(' ').map(Number)
  const records = await fetchTransactions(context, address, { from, before })
  const wanted = records.filter(({ round }) => round >= minHeight)
  const hasMore = records.length === PAGE_SIZE && wanted.length === records.length
  return {
    items: wanted.flatMap(record => toChainOperations(record, address)),
    ...(hasMore && { next: getNextCursor(from + PAGE_SIZE, before, records) }),
  }
}

function getNextCursor(
  from: number,
  before: number | undefined,
  records: TransactionRecord[],
): string {
  if (from + PAGE_SIZE <= LONGEST_LIST) return [from, before].join(' ').trim()
  // Those of the last second come once more.
  const start = Number(records.at(-1)?.timestamp) + 1
  if (start === before) {
    throw new Error('MultiversX pagination cannot move past the API result window')
  }
  return `0 ${start}`
}
