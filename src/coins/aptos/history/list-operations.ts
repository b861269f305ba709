import { z } from 'zod'
import { getEnv } from '#core/env/env.ts'
import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { isHttpError } from '#core/network/network-errors.ts'
import { readRecords } from '#core/network/read-records.ts'
import { normalizeAptosAddress } from '../address.ts'
import { askIndexer } from '../node/ask-indexer.ts'
import { getFromNode } from '../node/ask-node.ts'
import { transactionsToGenericOperations } from './chain-operations.ts'
import { type TransactionRecord, transactionRecord } from './transaction-record.ts'

const page = z.object({ account_transactions: z.array(z.unknown()) })
const transactionRow = z.object({
  transaction_version: exactNumber,
  /** Missing for what the chain does by itself. */
  user_transaction: z.object({ block_height: exactNumber }).nullish(),
})
type TransactionRow = z.infer<typeof transactionRow>

const PAGE_SIZE = 100
const REQUESTS_AT_ONCE = 8
const AFTER_ALL = '9223372036854775807'

/** Newest first. The indexer knows which transactions touch the address, the node what they did. */
export async function listOperations(
  context: CoinApiContext,
  address: string,
  { minHeight, cursor, limit = PAGE_SIZE }: PageOptions,
): Promise<Page<ChainOperation>> {
  const answer = await askIndexer(
    context,
    `query Transactions($address: String!, $before: bigint!, $limit: Int!) {
      account_transactions(
        where: { account_address: { _eq: $address }, transaction_version: { _lt: $before } }
        order_by: { transaction_version: desc }
        limit: $limit
      ) { transaction_version user_transaction { block_height } }
    }`,
    { address: normalizeAptosAddress(address), before: cursor ?? AFTER_ALL, limit },
  )
  const { account_transactions: rows } = page.parse(answer)
  const isWanted = ({ user_transaction: user }: TransactionRow) =>
    !!user && user.block_height >= minHeight
  const read = async (listed: unknown) => {
    const row = transactionRow.parse(listed)
    if (!isWanted(row)) return []
    const records = await readTransaction(context, row.transaction_version)
    return transactionsToGenericOperations(address, records)
  }
  const items = await readRecords('aptos', rows, read, REQUESTS_AT_ONCE)
  const hasTokens = getEnv('APTOS_ENABLE_TOKENS')
  const last = rows.flatMap(row => transactionRow.safeParse(row).data ?? []).at(-1)
  const hasMore = rows.length === limit && last && (!last.user_transaction || isWanted(last))
  return {
    items: items.filter(({ asset }) => hasTokens || asset.type === 'native'),
    ...(hasMore && { next: String(last.transaction_version) }),
  }
}

async function readTransaction(
  context: CoinApiContext,
  version: bigint,
): Promise<TransactionRecord[]> {
  try {
    const [record, block] = await Promise.all([
      getFromNode<object>(context, `/transactions/by_version/${version}`),
      getFromNode(context, `/blocks/by_version/${version}`),
    ])
    return [transactionRecord.parse({ ...record, block })]
  } catch (error) {
    // Nodes forget the oldest ones, and say so.
    if (isHttpError(error) && error.status === 410) return []
    throw error
  }
}
