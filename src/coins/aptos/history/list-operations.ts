import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import { getEnv } from '#core/env/env.ts'
import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { isHttpError } from '#core/network/network-errors.ts'
import { normalizeAptosAddress } from '../address.ts'
import { askIndexer } from '../node/ask-indexer.ts'
import { getFromNode, type NodeBlock } from '../node/ask-node.ts'
import { transactionsToGenericOperations } from './chain-operations.ts'
import type { TransactionRecord } from './transaction-record.ts'

type TransactionRows = {
  account_transactions: {
    transaction_version: string | number
    /** Missing for what the chain does by itself. */
    user_transaction?: { block_height: string | number } | null
  }[]
}

const PAGE_SIZE = 100
const REQUESTS_AT_ONCE = 8
const AFTER_ALL = '9223372036854775807'

/** Newest first. The indexer knows which transactions touch the address, the node what they did. */
export async function listOperations(
  context: CoinApiContext,
  address: string,
  { minHeight, cursor, limit = PAGE_SIZE }: PageOptions,
): Promise<Page<ChainOperation>> {
  const { account_transactions: rows } = await askIndexer<TransactionRows>(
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
  const isWanted = ({ user_transaction: user }: (typeof rows)[number]) =>
    !!user && Number(user.block_height) >= minHeight
  const records = await mapWithConcurrencyLimit(REQUESTS_AT_ONCE, rows.filter(isWanted), row =>
    readTransaction(context, String(row.transaction_version)),
  )
  const hasTokens = getEnv('APTOS_ENABLE_TOKENS')
  const last = rows.at(-1)
  const hasMore = rows.length === limit && last && (!last.user_transaction || isWanted(last))
  return {
    items: transactionsToGenericOperations(address, records.flat()).filter(
      ({ asset }) => hasTokens || asset.type === 'native',
    ),
    ...(hasMore && { next: String(last.transaction_version) }),
  }
}

async function readTransaction(
  context: CoinApiContext,
  version: string,
): Promise<TransactionRecord[]> {
  try {
    const [record, block] = await Promise.all([
      getFromNode<Omit<TransactionRecord, 'block'>>(context, `/transactions/by_version/${version}`),
      getFromNode<NodeBlock>(context, `/blocks/by_version/${version}`),
    ])
    return [{ ...record, block }]
  } catch (error) {
    // Nodes forget the oldest ones, and say so.
    if (isHttpError(error) && error.status === 410) return []
    throw error
  }
}
