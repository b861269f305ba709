import { createAsyncCache } from '#core/async/async-cache.ts'
import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import { readInTurn } from '#core/generic-bridge/reading/history-pages.ts'
import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { fetchBlock } from '../node/blocks.ts'
import {
  bringsCoins,
  needsReceipt,
  toChainOperations,
  toContractPayment,
  toTokenOperations,
} from './chain-operations.ts'
import {
  type ContractPaymentRecord,
  fetchContractPayments,
  fetchReceipt,
  fetchTokenTransfers,
  fetchTransactions,
  LARGEST_PAGE,
} from './node-records.ts'

const REQUESTS_AT_ONCE = 5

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
  const readPage = readInTurn<ChainOperation>(
    place => listTransactions(context, address, { ...query, cursor: place }),
    place => listTokenTransfers(context, address, { ...query, cursor: place }),
    place => listContractPayments(context, address, { ...query, cursor: place }),
  )
  return readPage(cursor)
}

/** Without an answer, the whole history is read. */
const findTime = (context: CoinApiContext, height: number): Promise<number> =>
  fetchBlock(context, height).then(
    ({ time }) => Number(time),
    () => 0,
  )

type Query = Parameters<typeof fetchTransactions>[2]

async function listTransactions(
  context: CoinApiContext,
  address: string,
  query: Query,
): Promise<Page<ChainOperation>> {
  const { items, next } = await fetchTransactions(context, address, query)
  const records = items.filter(record => 'raw_data' in record)
  const operations = await mapWithConcurrencyLimit(REQUESTS_AT_ONCE, records, async record => {
    const receipt = needsReceipt(record) ? await fetchReceipt(context, record.txID) : undefined
    return toChainOperations(address, record, receipt)
  })
  for (const [operation] of operations) if (operation) rememberPlace(operation)
  // What contracts have sent stands here, too, or only here. What is read twice counts once.
  const payments = items.filter(record => 'internal_tx_id' in record)
  const paid = await readContractPayments(context, address, payments)
  return { items: [...operations.flat(), ...paid], ...(next && { next }) }
}

async function listTokenTransfers(
  context: CoinApiContext,
  address: string,
  query: Query,
): Promise<Page<ChainOperation>> {
  const { items, next } = await fetchTokenTransfers(context, address, query)
  // An approval moves nothing.
  const transfers = items.filter(({ type = 'Transfer' }) => type === 'Transfer')
  const operations = await mapWithConcurrencyLimit(REQUESTS_AT_ONCE, transfers, async record =>
    toTokenOperations(address, record, await findPlace(context, record.transaction_id)),
  )
  return { items: operations.flat(), ...(next && { next }) }
}

async function listContractPayments(
  context: CoinApiContext,
  address: string,
  query: Query,
): Promise<Page<ChainOperation>> {
  const { items, next } = await fetchContractPayments(context, address, query)
  return { items: await readContractPayments(context, address, items), ...(next && { next }) }
}

function readContractPayments(
  context: CoinApiContext,
  address: string,
  records: ContractPaymentRecord[],
): Promise<ChainOperation[]> {
  const payments = records.filter(record => bringsCoins(address, record))
  return mapWithConcurrencyLimit(REQUESTS_AT_ONCE, payments, async record =>
    toContractPayment(record, (await findPlace(context, record.tx_id)).height),
  )
}

type Place = Pick<ChainOperation['tx'], 'fees' | 'feesPayer'> & { height: number }

/**
 * Movements of tokens, and those that contracts make, name no block. What the account has sent itself
 * stands in the first list; of the others the node is asked, and somebody else has paid for them.
 */
const findPlace = createAsyncCache(
  async (context: CoinApiContext, hash: string): Promise<Place> => {
    const { blockNumber: height } = await fetchReceipt(context, hash)
    if (!height) throw new Error(`The node has no receipt of ${hash}`)
    return { height, fees: 0n }
  },
  (_context, hash) => hash,
  { max: 20_000 },
)

function rememberPlace({ tx: { hash, block, fees, feesPayer } }: ChainOperation): void {
  findPlace.hydrate(hash, { height: block.height, fees, ...(feesPayer && { feesPayer }) })
}
