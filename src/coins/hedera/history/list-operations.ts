import { readInTurn } from '#core/generic-bridge/reading/history-pages.ts'
import type { BlockInfo, ChainOperation, Page, PageOptions, Reward } from '#core/model/coin-api.ts'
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
  { cursor, minHeight, limit, knownAssets }: PageOptions,
): Promise<Page<ChainOperation>> | Page<ChainOperation> {
  return readInTurn(
    cursor => listTransactions(address, { minHeight, limit, cursor }),
    async () => ({ items: await listContractTransfers(address, { minHeight, knownAssets }) }),
  )(cursor)
}

type Query = { minHeight?: number; limit?: number; cursor?: string | undefined }

async function readTransactions(
  address: string,
  { minHeight = 0, limit = LONGEST_PAGE, cursor }: Query,
): Promise<Page<TransactionRecord>> {
  const first = requestUrl({
    url: 'transactions',
    params: {
      'account.id': address,
      order: 'desc',
      limit: Math.min(limit, LONGEST_PAGE),
      ...(minHeight > 0 && { timestamp: `gte:${minHeight * BLOCK_SECONDS}` }),
    },
  })
  const page = await readMirrorPage('transactions', cursor ?? first)
  const items = await readRecords('hedera', page.items, item => [transactionRecord.parse(item)])
  return { ...page, items }
}

async function listTransactions(address: string, query: Query): Promise<Page<ChainOperation>> {
  const page = await readTransactions(address, query)
  const hasAccepted = page.items.some(({ name }) => name === 'TOKENASSOCIATE')
  const holdings = hasAccepted ? await fetchHoldings(address) : []
  const acceptedAt = new Map(
    holdings.map(({ created_timestamp, token_id }) => [created_timestamp, token_id]),
  )
  return {
    ...page,
    items: await readRecords('hedera', page.items, record =>
      toChainOperations(address, record, acceptedAt),
    ),
  }
}

/** What staked coins have brought to the account, newest first. */
export async function getRewards(address: string, cursor?: string): Promise<Page<Reward>> {
  const page = await readTransactions(address, { cursor })
  const items = await readRecords('hedera', page.items, record => {
    const { staking_reward_transfers, consensus_timestamp, transaction_hash } = record
    const reward = staking_reward_transfers.find(({ account }) => account === address)
    if (!reward) return []
    return [
      {
        stake: address,
        asset: { type: 'native' },
        amount: BigInt(reward.amount),
        receivedAt: new Date(Math.floor(Number(consensus_timestamp)) * 1000),
        transactionHash: transaction_hash,
      },
    ]
  })
  return { ...page, items }
}
