import { readRecords } from '#core/network/read-records.ts'
import { type EvmCurrencyConfig, isTalisoExplorer } from '../config.ts'
import { ExplorerBlockTooLargeError, ExplorerMisuseError } from '../errors.ts'
import { askExplorer } from '../node/explorer-service.ts'
import { retryUnlessRateLimited } from '../node/rate-limit.ts'
import type { ExplorerApi, HistoryRequest } from './explorer-api.ts'
import { toHistoryPage } from './history-transaction.ts'
import {
  type TalisoRecord,
  talisoPageSchema,
  talisoRecord,
  toHistoryTransaction,
} from './taliso-records.ts'
import { toTokenAssets } from './token-assets.ts'

const MOST_RECORDS = 500
const PAUSE_MS = 200

/** The history of an address from the maker's own explorer. */
export const talisoExplorerApi: ExplorerApi = {
  async getOperations(config, logger, request) {
    const { address, limit } = request
    const { records, cursor } = limit
      ? await fetchTalisoExplorerCursorPage(config, { ...request, limit })
      : { records: await fetchAllTalisoExplorerOperations(config, request), cursor: '' }
    const standards = ['erc20', ...(config.supportedTokens ?? [])] as const
    const transactions = records.map(record => toHistoryTransaction(record, standards))
    return toHistoryPage(transactions, { address, config, logger }, cursor)
  },

  async discoverTokenAssets(config, logger, address, firstBlock) {
    const contracts = new Set<string>()
    const own = address.toLowerCase()
    await walkHistory(config, { address, firstBlock }, ({ transfer_events: events }) => {
      // A swap also lists what went from one stranger to another.
      for (const { contract, from, to } of events ?? [])
        if (from.toLowerCase() === own || to.toLowerCase() === own) contracts.add(contract)
    })
    return toTokenAssets(contracts, logger)
  },
}

type MinedRecord = TalisoRecord & { block: NonNullable<TalisoRecord['block']> }
type PageRequest = HistoryRequest & { batchSize: number; token?: string | null }
/** Of all that were served, those that are in a block and can be read. */
type Page = { records: MinedRecord[]; served: number; token?: string | null }
type FetchPage = (request: PageRequest) => Promise<Page>

/** All failures of one walk share one number of retries. */
function createPageReader(config: EvmCurrencyConfig): FetchPage {
  if (!isTalisoExplorer(config.explorer)) {
    const name = config.name ?? 'unknown'
    throw new ExplorerMisuseError(`Taliso explorer used incorrectly with currency: ${name}`)
  }
  const { explorerId, retries = 2 } = config.explorer
  let remaining = retries
  const canRetry = () => remaining-- > 0
  return async ({ address, firstBlock, lastBlock, order, batchSize, token }) => {
    const params = {
      filtering: true,
      from_height: firstBlock ?? 0,
      order: order === 'desc' ? 'descending' : 'ascending',
      batch_size: batchSize,
      to_height: lastBlock,
      token: token || undefined,
    }
    const headers = { 'X-Taliso-Client-Version': config.talisoClientVersion || undefined }
    const path = `address/${encodeURIComponent(address)}/txs`
    const ask = () => askExplorer(config, explorerId, path, { params, headers })
    const answer = await retryUnlessRateLimited(ask, retries, PAUSE_MS, canRetry)
    const { data, token: next } = talisoPageSchema.parse(answer)
    return {
      records: await readRecords('evm', data, one => readMined(talisoRecord.parse(one))),
      served: data.length,
      token: next,
    }
  }
}

const readMined = ({ block, ...record }: TalisoRecord): MinedRecord[] =>
  block ? [{ ...record, block }] : []

/** Newest first. */
async function fetchAllTalisoExplorerOperations(
  config: EvmCurrencyConfig,
  request: HistoryRequest,
): Promise<MinedRecord[]> {
  const all: MinedRecord[] = []
  await walkHistory(config, request, record => all.push(record))
  return all.reverse().sort((a, b) => b.block.time.getTime() - a.block.time.getTime())
}

const MOST_PAGES = 1000

/** From the first block on, oldest first. */
async function walkHistory(
  config: EvmCurrencyConfig,
  { address, firstBlock }: HistoryRequest,
  visit: (record: MinedRecord) => void,
): Promise<void> {
  const fetchPage = createPageReader(config)
  const { batchSize = 10_000 } = config.explorer as { batchSize?: number }
  let token: string | null | undefined
  for (let pages = 0; pages < MOST_PAGES; pages++) {
    const page = await fetchPage({ address, firstBlock, batchSize, token })
    for (const record of page.records) visit(record)
    token = page.token
    if (!token) return
  }
  throw new Error('The history has no end')
}

/**
 * The cursor names the last record of the page before. Its block may hold more of them than a page
 * does: then a longer one is asked for.
 */
async function fetchTalisoExplorerCursorPage(
  config: EvmCurrencyConfig,
  request: HistoryRequest & { limit: number },
): Promise<{ records: MinedRecord[]; cursor: string }> {
  const fetchPage = createPageReader(config)
  const { address, limit, order = 'desc' } = request
  const last = readCursor(request.cursor)
  const window = { address, order, ...narrowWindow(request, order, last?.height) }
  for (let batchSize = limit; ; batchSize *= 2) {
    const page = await fetchPage({ ...window, batchSize })
    const isFull = page.served >= Math.min(batchSize, MOST_RECORDS)
    const records = last ? listAfter(page.records, last, isFull) : page.records
    if (records.length > 0 || !isFull) {
      const end = records.at(-1)
      return { records, cursor: isFull && end ? `${end.block.height}:${end.hash}` : '' }
    }
    if (batchSize >= MOST_RECORDS) throw tooLarge(last?.height ?? 0)
  }
}

type Place = { height: number; hash: string }

function readCursor(cursor: string | undefined): Place | undefined {
  if (!cursor) return undefined
  const [, height, hash] = /^\s*([+-]?\d+)[^:]*:(.+)$/s.exec(cursor) ?? []
  if (!height || !hash) throw new Error(`Invalid taliso explorer cursor: ${cursor}`)
  return { height: Number(height), hash }
}

function narrowWindow(
  { firstBlock, lastBlock }: HistoryRequest,
  order: 'asc' | 'desc',
  height: number | undefined,
) {
  if (height === undefined) return { firstBlock, lastBlock }
  return order === 'desc'
    ? { firstBlock, lastBlock: Math.min(height, lastBlock ?? height) }
    : { firstBlock: Math.max(height, firstBlock ?? height), lastBlock }
}

function listAfter(records: MinedRecord[], last: Place, isFull: boolean): MinedRecord[] {
  const index = records.findIndex(({ hash }) => hash === last.hash)
  if (index >= 0) return records.slice(index + 1)
  const isBlockWhole = !isFull || records.some(({ block }) => block.height !== last.height)
  // The chain has taken another branch meanwhile. What was given before is known by its id.
  return isBlockWhole ? records : []
}

function tooLarge(blockHeight: number): Error {
  const message = `Taliso explorer block ${blockHeight} holds more records than a single page can serve (explorer page-size ceiling: ${MOST_RECORDS})`
  return new ExplorerBlockTooLargeError(message, { blockHeight, explorerMaxPageSize: MOST_RECORDS })
}
