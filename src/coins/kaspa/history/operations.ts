import { BigNumber } from '#core/amounts/big-number.ts'
import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import type { Operation } from '#core/model/operation.ts'
import { fetchTransactionsPage, type IndexedTransaction, MAX_PAGE_SIZE } from '../node/indexer.ts'

/** One transaction as it affects some addresses of one owner. */
export type KaspaTxSummary = {
  id: string
  type: 'IN' | 'OUT'
  /** With the fee when the owner paid it. */
  netMovement: BigNumber
  fee: BigNumber
  senders: string[]
  recipients: string[]
  blockHeight: number
  blockHash: string
  date: Date
}

export function classifyKaspaTransaction(
  transaction: AcceptedTransaction,
  ownAddresses: ReadonlySet<string>,
): KaspaTxSummary {
  const spent = (transaction.inputs ?? []).map(input => ({
    address: input.previous_outpoint_address,
    amount: input.previous_outpoint_amount ?? 0,
  }))
  const received = (transaction.outputs ?? []).map(output => ({
    address: output.script_public_key_address,
    amount: output.amount,
  }))
  const isOwn = ({ address }: { address?: string | null | undefined }) =>
    !!address && ownAddresses.has(address)
  const movement = sum(received.filter(isOwn)).minus(sum(spent.filter(isOwn)))
  // New coins come from nowhere.
  const fee = spent.length > 0 ? sum(spent).minus(sum(received)) : ZERO
  return {
    id: transaction.transaction_id,
    type: movement.gt(0) ? 'IN' : 'OUT',
    netMovement: movement.abs(),
    fee: BigNumber.max(0, fee),
    senders: spent.flatMap(({ address }) => address ?? []),
    recipients: received.flatMap(({ address }) => address ?? []),
    blockHeight: transaction.accepting_block_blue_score,
    blockHash: transaction.block_hash?.[0] ?? '',
    date: new Date(transaction.block_time),
  }
}

const ZERO = new BigNumber(0)

const sum = (parts: { amount: number }[]) => BigNumber.sum(0, ...parts.map(({ amount }) => amount))

/** What no block has accepted yet is not part of the history, and may never be. */
export const isAccepted = (transaction: IndexedTransaction): transaction is AcceptedTransaction =>
  transaction.is_accepted !== false && typeof transaction.accepting_block_blue_score === 'number'

export type AcceptedTransaction = IndexedTransaction & { accepting_block_blue_score: number }

const MAX_REQUESTS = 5

/**
 * `startTime` is in milliseconds. What several of the addresses took part in comes several times.
 * `ownAddresses` are all that the account has used, also those that have nothing new.
 */
export async function getKaspaOperations(
  addresses: string[],
  accountId: string,
  startTime = 1,
  ownAddresses: ReadonlySet<string> = new Set(addresses),
): Promise<Operation[]> {
  const transactions = await mapWithConcurrencyLimit(MAX_REQUESTS, addresses, address =>
    fetchTransactionsSince(address, startTime),
  )
  return transactions
    .flat()
    .filter(isAccepted)
    .map(transaction => {
      const { id, netMovement, ...summary } = classifyKaspaTransaction(transaction, ownAddresses)
      return { ...summary, id, hash: id, value: netMovement, accountId, extra: {} }
    })
}

function fetchTransactionsSince(address: string, startTime: number): Promise<IndexedTransaction[]> {
  return readAllPages(async cursor => {
    const before = cursor === undefined ? undefined : Number(cursor)
    const page = await fetchTransactionsPage(address, { before, limit: MAX_PAGE_SIZE })
    const items = page.transactions.filter(({ block_time }) => block_time >= startTime)
    const isEnd = items.length < page.transactions.length
    const next = isEnd ? undefined : readNextBefore(page.nextPageBefore, before)
    return { items, ...(next && { next: String(next) }) }
  })
}

/** Where the next page starts. Pages that lead no further back would never end. */
export function readNextBefore(text: string | null, before = Infinity): number | undefined {
  const next = Number(text)
  return Number.isInteger(next) && next >= 1 && next < before ? next : undefined
}
