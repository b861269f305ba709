import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { askIndexer } from '../node/ask-node.ts'
import { toChainOperations } from './chain-operations.ts'
import type { TransactionRecord } from './records.ts'

type Answer = { transactions: TransactionRecord[]; 'next-token'?: string }

/** Newest first. A page may be shorter than asked: the last one names no other, or is empty. */
export async function listOperations(
  context: CoinApiContext,
  address: string,
  { limit, cursor, minHeight }: PageOptions,
): Promise<Page<ChainOperation>> {
  const path = `/v2/accounts/${address}/transactions`
  const { transactions, 'next-token': next } = await askIndexer<Answer>(context, path, {
    'min-round': minHeight,
    limit,
    next: cursor,
  })
  return {
    items: transactions.flatMap(record => toChainOperations(address, record)),
    ...(next && transactions.length > 0 && { next }),
  }
}
