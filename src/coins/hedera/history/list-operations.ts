import { readInTurn } from '#core/generic-bridge/reading/history-pages.ts'
import type { BlockInfo, ChainOperation, Page, PageOptions } from '#core/model/coin-api.ts'
import { requestUrl } from '#core/network/request-format.ts'
import { BLOCK_SECONDS } from '../config.ts'
import { fetchHoldings } from '../node/accounts.ts'
import { askMirror, readMirrorPage } from '../node/mirror-node.ts'
import { toBlock, toChainOperations } from './chain-operations.ts'
import { listContractTransfers } from './contract-tokens.ts'
import type { TransactionRecord } from './records.ts'

/** Of the newest transaction that the mirror node has. */
export async function fetchLastBlock(): Promise<BlockInfo> {
  const { transactions } = await askMirror<{ transactions: TransactionRecord[] }>('transactions', {
    limit: 1,
    order: 'desc',
  })
  if (!transactions[0]) throw new Error('The mirror node has no transactions')
  return toBlock(transactions[0].consensus_timestamp)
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
  const page = await readMirrorPage<TransactionRecord>('transactions', next ?? first)
  const hasAccepted = page.items.some(({ name }) => name === 'TOKENASSOCIATE')
  const holdings = hasAccepted ? await fetchHoldings(address) : []
  const acceptedAt = new Map(
    holdings.map(({ created_timestamp, token_id }) => [created_timestamp, token_id]),
  )
  return {
    ...page,
    items: page.items.flatMap(record => toChainOperations(address, record, acceptedAt)),
  }
}
