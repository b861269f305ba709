import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { readRecords } from '#core/network/read-records.ts'
import { fetchTransactions, PAGE_SIZE, transactionRecord } from '../node/transactions.ts'
import { toChainOperations } from './chain-operations.ts'

/** The service counts no further. What is older has to be asked for by its time. */
const LONGEST_LIST = 10_000

const transactionTime = transactionRecord.pick({ timestamp: true })

/** The cursor is the place in the list, and the time before which the list begins. */
export async function listOperations(
  context: CoinApiContext,
  address: string,
  { cursor = '0', minHeight = 0, order }: PageOptions,
): Promise<Page<ChainOperation>> {
  if (order === 'asc') throw new Error('ascending order is not supported')
  const [from = 0, before] = cursor.split(' ').map(Number)
  const records = await fetchTransactions(context, address, { from, before })
  let hasOlder = false
  const items = await readRecords('multiversx', records, one => {
    const record = transactionRecord.parse(one)
    if (record.round >= minHeight) return toChainOperations(record, address)
    hasOlder = true
    return []
  })
  const hasMore = records.length === PAGE_SIZE && !hasOlder
  return {
    items,
    ...(hasMore && { next: getNextCursor(from + PAGE_SIZE, before, records) }),
  }
}

function getNextCursor(from: number, before: number | undefined, records: unknown[]): string {
  if (from + PAGE_SIZE <= LONGEST_LIST) return [from, before].join(' ').trim()
  // Those of the last second come once more.
  const times = records.flatMap(record => transactionTime.safeParse(record).data?.timestamp ?? [])
  const start = Number(times.at(-1)) + 1
  if (start === before) {
    throw new Error('MultiversX pagination cannot move past the API result window')
  }
  return `0 ${start}`
}
