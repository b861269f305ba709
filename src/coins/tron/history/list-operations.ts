import { readInTurn } from '#core/generic-bridge/reading/history-pages.ts'
import type {
  BlockInfo,
  ChainOperation,
  CoinApiContext,
  Page,
  PageOptions,
} from '#core/model/coin-api.ts'
import { isOutage } from '#core/network/network-errors.ts'
import { readRecords } from '#core/network/read-records.ts'
import { BLOCK_TIME, fetchBlock } from '../node/blocks.ts'
import {
  bringsCoins,
  needsReceipt,
  type Place,
  toChainOperations,
  toContractPayment,
  toTokenOperations,
} from './chain-operations.ts'
import {
  contractPaymentRecord,
  fetchContractPayments,
  fetchReceipt,
  fetchTokenTransfers,
  fetchTransactions,
  LARGEST_PAGE,
  tokenTransferRecord,
  transactionRecord,
} from './node-records.ts'

const REQUESTS_AT_ONCE = 5
const HOUR = 3_600_000

/** First the transactions that name the address, then its tokens, then what contracts have sent it. */
export async function listOperations(
  context: CoinApiContext,
  address: string,
  { minHeight, order, cursor, limit }: PageOptions,
): Promise<Page<ChainOperation>> {
  if (limit && limit > LARGEST_PAGE) {
    throw new Error(`limit must be <= ${LARGEST_PAGE} for Tron (TronGrid API restriction)`)
  }
  const minTime = minHeight > 0 ? await findTime(context, minHeight) : 0
  const query = { minTime, order, limit }
  const readLists = readInTurn<ChainOperation>(
    place => listTransactions(context, address, { ...query, cursor: place }),
    place => listTokenTransfers(context, address, { ...query, cursor: place }),
    place => listContractPayments(context, address, { ...query, cursor: place }),
  )
  return readLists(cursor)
}

/** Where the node does not have the block, the whole history is read. */
const findTime = (context: CoinApiContext, height: number): Promise<number> =>
  fetchBlock(context, height).then(
    ({ time }) => Number(time),
    error => {
      if (isOutage(error)) throw error
      return 0
    },
  )

type Query = Parameters<typeof fetchTransactions>[2]

async function listTransactions(
  context: CoinApiContext,
  address: string,
  query: Query,
): Promise<Page<ChainOperation>> {
  const { items, next } = await fetchTransactions(context, address, query)
  const read = async (record: unknown) => {
    // What contracts have sent stands here, too, or only here. What is read twice counts once.
    if (record instanceof Object && 'internal_tx_id' in record) {
      return readContractPayment(context, address, record)
    }
    const transaction = transactionRecord.parse(record)
    const isReceiptNeeded = needsReceipt(transaction)
    const receipt = isReceiptNeeded ? await fetchReceipt(context, transaction.txID) : {}
    const isNew = Date.now() - transaction.block_timestamp < HOUR
    // The next sync may find it. What the node has forgotten is shown without what it brought.
    if (isReceiptNeeded && !receipt.blockNumber && isNew) return []
    const operations = toChainOperations(address, transaction, receipt)
    if (operations[0]) rememberPlace(operations[0])
    return operations
  }
  return readPage(items, next, read)
}

async function listTokenTransfers(
  context: CoinApiContext,
  address: string,
  query: Query,
): Promise<Page<ChainOperation>> {
  const { items, next } = await fetchTokenTransfers(context, address, query)
  let newest: Promise<BlockInfo> | undefined
  /** Where the node has no receipt of it, as of old ones. */
  const guessPlace = async (time: number): Promise<Place> => {
    newest ??= fetchBlock(context)
    const { height, time: latest } = await newest
    const blocks = Math.max(0, Math.round((Number(latest) - time) / BLOCK_TIME))
    return { height: height - blocks, fees: 0n, failed: false }
  }
  return readPage(items, next, async record => {
    const transfer = tokenTransferRecord.parse(record)
    const { type, token_info, transaction_id, block_timestamp } = transfer
    // An approval moves nothing.
    if ((type ?? 'Transfer') !== 'Transfer' || !token_info?.address) return []
    const place = (await findPlace(context, transaction_id)) ?? (await guessPlace(block_timestamp))
    return toTokenOperations(address, transfer, place)
  })
}

async function listContractPayments(
  context: CoinApiContext,
  address: string,
  query: Query,
): Promise<Page<ChainOperation>> {
  const { items, next } = await fetchContractPayments(context, address, query)
  return readPage(items, next, record => readContractPayment(context, address, record))
}

async function readPage(
  records: unknown[],
  next: string | undefined,
  read: (record: unknown) => Promise<ChainOperation[]>,
): Promise<Page<ChainOperation>> {
  const items = await readRecords('tron', records, read, REQUESTS_AT_ONCE)
  return { items, next }
}

/** Only the receipt surely tells what was taken back: anybody could pretend to have paid. */
async function readContractPayment(
  context: CoinApiContext,
  address: string,
  record: unknown,
): Promise<ChainOperation[]> {
  const payment = contractPaymentRecord.parse(record)
  const place = bringsCoins(address, payment) && (await findPlace(context, payment.tx_id))
  return place ? [toContractPayment(payment, place)] : []
}

/**
 * Movements of tokens, and those that contracts make, name no block. What the account has sent itself
 * stands in the first list; of the others the node is asked, and somebody else has paid for them. Kept for
 * good: nodes answer so many questions a second, and a long history goes on where it was cut off.
 */
const places = new Map<string, Place>()

async function findPlace(context: CoinApiContext, hash: string): Promise<Place | undefined> {
  const known = places.get(hash)
  if (known) return known
  const { blockNumber: height, result } = await fetchReceipt(context, hash)
  if (!height) return undefined
  const place = { height, fees: 0n, failed: result === 'FAILED' }
  places.set(hash, place)
  return place
}

function rememberPlace({ tx: { hash, block, fees, feesPayer, failed } }: ChainOperation): void {
  places.set(hash, { height: block.height, fees, ...(feesPayer && { feesPayer }), failed })
}
