import { readInTurn } from '#core/generic-bridge/reading/history-pages.ts'
import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { readRecords } from '#core/network/read-records.ts'
import { searchTransactions, transactionRecord } from '../node/search-transactions.ts'
import { toChainOperations } from './chain-operations.ts'

/** First what the address has sent, then what came to it. */
export async function listOperations(
  context: CoinApiContext,
  address: string,
  { cursor, minHeight, order }: PageOptions,
): Promise<Page<ChainOperation>> {
  if (order === 'asc') throw new Error('ascending order is not supported')
  const search = (event: string) => async (at: string | undefined) => {
    const page = Number(at ?? 1)
    const { records, isLast } = await searchTransactions(context, event, minHeight, page)
    const items = await readRecords('cosmos', records, one => {
      const record = transactionRecord.parse(one)
      return record.height < minHeight ? [] : toChainOperations(record, address, context.currencyId)
    })
    return { items, ...(!isLast && { next: String(page + 1) }) }
  }
  return readInTurn(
    search(`message.sender='${address}'`),
    search(`transfer.recipient='${address}'`),
  )(cursor)
}
