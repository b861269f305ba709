import { toBigInt } from '#core/generic-bridge/integer-amounts.ts'
import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { fetchTransactionsPage, MAX_PAGE_SIZE } from '../node/indexer.ts'
import {
  type AcceptedTransaction,
  classifyKaspaTransaction,
  isAccepted,
  readNextBefore,
} from './operations.ts'

/** Times of blocks are not in the order of their heights, but differ by less than this. */
const DISORDER = 2 * 60 * 60 * 1000

/** A list that goes on beyond this has no end. */
const MOST_PAGES = 1000

type Options = Omit<PageOptions, 'minHeight'> & { minHeight?: number }

/** Newest first. */
export async function listOperations(
  { logger }: Pick<CoinApiContext, 'logger'>,
  address: string,
  { order, limit, minHeight, cursor = '' }: Options,
): Promise<Page<ChainOperation>> {
  if (order === 'asc') {
    throw new Error('kaspa: listOperations does not support ascending order')
  }
  const pageSize = checkLimit(limit)
  const [start, mark] = cursor.split(':')
  let before = readNextBefore(start ?? null)
  /** The time of the newest transaction that was too low. */
  let watermark = readNextBefore(mark ?? null)
  const isWanted = (transaction: AcceptedTransaction) =>
    minHeight === undefined || transaction.accepting_block_blue_score >= minHeight

  for (let pages = 0; pages < MOST_PAGES; pages++) {
    const page = await fetchTransactionsPage(address, { before, limit: pageSize })
    const transactions = page.transactions.filter(isAccepted)
    const items = transactions.filter(isWanted).map(one => toChainOperation(one, address))
    const skipped = transactions.filter(one => !isWanted(one)).map(({ block_time }) => block_time)
    if (skipped.length > 0) watermark = Math.max(watermark ?? 0, ...skipped)

    const next = readNextBefore(page.nextPageBefore, before)
    if (page.nextPageBefore && !next) {
      const details = { before, nextPageBefore: page.nextPageBefore }
      logger('coin-kaspa', 'listOperations: unusable indexer cursor, ending the walk', details)
    }
    if (minHeight === undefined) return { items, ...(next && { next: String(next) }) }

    const oldest = Math.min(...page.transactions.map(({ block_time }) => block_time))
    const isBelow = watermark !== undefined && oldest <= watermark - DISORDER
    if (!next || page.isEmpty || isBelow) return { items }
    if (items.length > 0) return { items, next: watermark ? `${next}:${watermark}` : `${next}` }
    before = next
  }
  throw new Error(`kaspa: none of ${MOST_PAGES} pages has an operation that is wanted`)
}

function checkLimit(limit: number | undefined): number | undefined {
  if (limit === undefined) return undefined
  if (!Number.isInteger(limit) || limit < 1) {
    throw new Error(`kaspa: listOperations limit must be a positive integer, got ${limit}`)
  }
  return Math.min(limit, MAX_PAGE_SIZE)
}

function toChainOperation(transaction: AcceptedTransaction, address: string): ChainOperation {
  const summary = classifyKaspaTransaction(transaction, new Set([address]))
  const { id, type, netMovement, fee, senders, recipients, blockHeight, blockHash, date } = summary
  const value = type === 'OUT' ? netMovement.minus(fee) : netMovement
  return {
    id,
    type,
    senders,
    recipients,
    value: toBigInt(value),
    asset: { type: 'native' },
    tx: {
      hash: id,
      block: { height: blockHeight, hash: blockHash, time: date },
      fees: toBigInt(fee),
      date,
      failed: false,
    },
  }
}
