import { readInTurn } from '#core/generic-bridge/reading/history-pages.ts'
import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { searchTransactions } from '../node/search-transactions.ts'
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
    const { records, hasMore } = await searchTransactions(context, event, minHeight, page)
    const items = records.flatMap(record => toChainOperations(record, address, context.currencyId))
    return { items, ...(hasMore && { next: String(page + 1) }) }
  }
  return readInTurn(
    search(`message.sender='${address}'`),
    search(`transfer.recipient='${address}'`),
  )(cursor)
}
