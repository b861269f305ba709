import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { readRecords } from '#core/network/read-records.ts'
import {
  fetchNearAccountTransactions,
  type TransactionRecord,
  transaction,
} from '../node/indexer.ts'
import { listPools } from '../staking/pools.ts'

const MOST_AT_ONCE = 100

export async function listOperations(
  context: CoinApiContext,
  address: string,
  { limit = MOST_AT_ONCE, cursor, minHeight = 0, order }: PageOptions,
): Promise<Page<ChainOperation>> {
  if (order === 'asc') throw new Error('ascending order is not supported')
  const size = Math.min(Math.max(limit, 1), MOST_AT_ONCE)
  const [{ transactions: found, next }, pools] = await Promise.all([
    fetchNearAccountTransactions(context, address, { limit: size, cursor }),
    listPools(context, address),
  ])
  const transactions = await readRecords('near', found, record => [transaction.parse(record)])
  const wanted = transactions.filter(({ block }) => block.block_height >= minHeight)
  const hasMore = next && wanted.length === transactions.length
  return {
    items: wanted.map(record => toChainOperation(record, address, pools)),
    ...(hasMore && { next }),
  }
}

const poolMethods = new Map([
  ['deposit_and_stake', 'STAKE'],
  ['unstake', 'UNSTAKE'],
  ['unstake_all', 'UNSTAKE'],
  ['withdraw', 'WITHDRAW_UNSTAKED'],
  ['withdraw_all', 'WITHDRAW_UNSTAKED'],
])

/** Other contracts have methods of these names, too: only what goes to one of the pools is a stake. */
export function getNearOperationType(
  { signer_account_id: signer, receiver_account_id: receiver, actions }: TransactionRecord,
  address: string,
  pools: string[],
): string {
  if (signer !== address) return 'IN'
  const method = actions?.[0]?.method ?? ''
  return (pools.includes(receiver ?? '') && poolMethods.get(method)) || 'OUT'
}

function toChainOperation(
  record: TransactionRecord,
  address: string,
  pools: string[],
): ChainOperation {
  const { transaction_hash: hash, signer_account_id, receiver_account_id, block } = record
  const date = new Date(record.block_timestamp / 1e6)
  const type = getNearOperationType(record, address, pools)
  const deposit = record.actions_agg?.deposit ?? 0n
  const isToOneself = signer_account_id === receiver_account_id
  return {
    id: hash,
    type,
    senders: signer_account_id ? [signer_account_id] : [],
    recipients: receiver_account_id ? [receiver_account_id] : [],
    value: isToOneself ? 0n : deposit,
    asset: { type: 'native' },
    tx: {
      hash,
      block: { height: block.block_height, hash: block.block_hash ?? '', time: date },
      fees: record.outcomes_agg?.transaction_fee ?? 0n,
      date,
      failed: record.outcomes?.status === false,
    },
    ...(type === 'STAKE' && { details: { stakedAmount: String(deposit) } }),
  }
}
