import { z } from 'zod'
import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { readRecords } from '#core/network/read-records.ts'
import { askIndexer } from '../node/ask-node.ts'
import { toChainOperations } from './chain-operations.ts'
import { listedTransaction } from './records.ts'

const page = z.object({ transactions: z.array(z.unknown()), 'next-token': z.string().nullish() })

/** Newest first. A page may be shorter than asked: the last one names no other, or is empty. */
export async function listOperations(
  context: CoinApiContext,
  address: string,
  { limit, cursor, minHeight }: PageOptions,
): Promise<Page<ChainOperation>> {
  const path = `/v2/accounts/${address}/transactions`
  const params = { 'min-round': minHeight, limit, next: cursor }
  const answer = page.parse(await askIndexer(context, path, params))
  const { transactions, 'next-token': next } = answer
  return {
    items: await readRecords('algorand', transactions, record =>
      toChainOperations(address, listedTransaction.parse(record)),
    ),
    ...(next && transactions.length > 0 && { next }),
  }
}
