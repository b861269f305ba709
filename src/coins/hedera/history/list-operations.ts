import { readInTurn } from '#core/generic-bridge/reading/history-pages.ts'
import type { BlockInfo, ChainOperation, Page, PageOptions } from '#core/model/coin-api.ts'
import { readRecords } from '#core/network/read-records.ts'
import { requestUrl } from '#core/network/request-format.ts'
import { BLOCK_SECONDS } from '../config.ts'
import { fetchHoldings } from '../node/accounts.ts'
import { askMirror, readMirrorPage } from '../node/mirror-node.ts'
import { toBlock, toChainOperations } from './chain-operations.ts'
import { listContractTransfers } from './contract-tokens.ts'
import { type TransactionRecord, transactionRecord } from './records.ts'

/** Of the newest transaction that the mirror node has. It may be anybody's, and odd. */
export async function fetchLastBlock(): Promise<BlockInfo> {
  type Answer = { transactions: (Partial<TransactionRecord> | null)[] }
  const { transactions } = await askMirror<Answer>('transactions', { limit: 10, order: 'desc' })
  const newest = transactions.find(one => Number(one?.consensus_timestamp) > 0)
  if (!newest?.consensus_timestamp) throw new Error('The mirror node has no transactions')
  return toBlock(newest.consensus_timestamp)
}

const LONGEST_PAGE = 100

/** Newest first, and then what contracts moved. */
export function listOperations(
  address: string,
  { cursor, minHeight, limit = LONGEST_PAGE }: PageOptions,
): Promise<Page<ChainOperation>> | Page<ChainOperation> {
  return readInTurn(
    next => listTransactions(address, minHeight, limit, next),
    async () => ({ items: await listContractTransfers(address, minHeight) }),
  )(cursor)
}

async function listTransactions(
  address: string,
  minHeight: number,
  limit: number,
  next: string | undefined,
): Promise<Page<ChainOperation>> {
  const first = requestUrl({
    url: 'transactions',
    params: {
      'account.id': address,
      order: 'desc',
      limit: Math.min(limit, LONGEST_PAGE),
      ...(minHeight > 0 && { timestamp: `gte:${minHeight * BLOCK_SECONDS}` }),
    },
  })
  const page = await readMirrorPage('transactions', next ?? first)
  const records = await readRecords('hedera', page.items, item => [transactionRecord.parse(item)])
  const hasAccepted = records.some(({ name }) => name === 'TOKENASSOCIATE')
  const holdings = hasAccepted ? await fetchHoldings(address) : []
  const acceptedAt = new Map(
    holdings.map(({ created_timestamp, token_id }) => [created_timestamp, token_id]),
  )
  return {
    ...page,
    items: await readRecords('hedera', records, record =>
      toChainOperations(address, record, acceptedAt),
    ),
  }
}
