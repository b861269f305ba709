import type { Asset } from '#core/model/coin-api.ts'
import type { EvmCurrencyConfig, Logger } from '../config.ts'
import { EXCLUDED_CALL_TYPES } from '../node/node-api.ts'
import { checkExplorer } from './check-explorer.ts'
import type { ExplorerApi, HistoryPage, HistoryRequest } from './explorer-api.ts'
import {
  type HistoryTransaction,
  type TokenMovement,
  toHistoryPage,
} from './history-transaction.ts'
import { enrichRewardOperationsValue } from './reward-amounts.ts'
import { fetchScanList, getScanExplorer, type ScanList, type ScanRecord } from './scan-lists.ts'
import { toTokenAssets } from './token-assets.ts'
import { fetchWithBoundaryExhaustion } from './whole-blocks.ts'

/** The history of an address from a public explorer. Read anew each time: a payment may be new. */
export const etherscanLikeExplorerApi: ExplorerApi = {
  getOperations: readHistoryPage,
  discoverTokenAssets: readTokenAssets,
}

/**
 * Several lists tell of one history, each for a stretch of its own. What all of them have read is
 * given; the cursor is the block from which to go on.
 */
async function readHistoryPage(
  config: EvmCurrencyConfig,
  logger: Logger,
  request: HistoryRequest,
): Promise<HistoryPage> {
  const { address, limit, order = 'desc' } = request
  const window = narrowWindow(request)
  await checkExplorer(config, logger)
  const { maxBoundaryExhaustionPages } = getScanExplorer(config)
  const read = async (list: ScanList) => ({
    list,
    ...(await fetchWithBoundaryExhaustion(
      (page, size) =>
        fetchScanList(config, list, { ...window, address, page, limit: size, sort: order }),
      { limit, maxBoundaryExhaustionPages, logger },
    )),
  })
  const lists = await Promise.all([read('txlist'), read('tokentx'), read('txlistinternal')])
  // One after the other: public explorers take few requests at once.
  if (config.supportedTokens?.includes('erc721')) lists.push(await read('tokennfttx'))
  if (config.supportedTokens?.includes('erc1155')) lists.push(await read('token1155tx'))

  const direction = order === 'desc' ? 1 : -1
  const open = lists.filter(({ isDone }) => !isDone).map(one => one.boundBlock * direction)
  const bound = open.length > 0 ? Math.max(...open) * direction : undefined
  const isWhole = ({ blockNumber }: ScanRecord) =>
    bound === undefined || (blockNumber - bound) * direction >= 0
  const transactions = joinRecords(
    lists.map(({ list, records }) => ({ list, records: records.filter(isWhole) })),
  ).sort((a, b) => (b.block.height - a.block.height) * direction)
  const next = bound === undefined ? undefined : bound - direction
  const page = toHistoryPage(
    transactions,
    { address, config, logger },
    next === undefined || next < (window.firstBlock ?? 0) ? '' : String(next),
  )
  return enrichRewardOperationsValue(config, page, logger)
}

function narrowWindow({ firstBlock, lastBlock, cursor, order }: HistoryRequest) {
  if (!cursor) return { firstBlock, lastBlock }
  if (!/^\d+$/.test(cursor)) throw new Error(`Invalid explorer cursor: ${cursor}`)
  return order === 'asc'
    ? { firstBlock: Number(cursor), lastBlock }
    : { firstBlock, lastBlock: Number(cursor) }
}

const standards: Partial<Record<ScanList, TokenMovement['standard']>> = {
  tokentx: 'erc20',
  tokennfttx: 'erc721',
  token1155tx: 'erc1155',
}

/** All that the lists tell of a transaction, in one place. */
function joinRecords(lists: { list: ScanList; records: ScanRecord[] }[]): HistoryTransaction[] {
  const transactions = new Map<string, HistoryTransaction>()
  for (const { list, records } of lists)
    for (const record of records) {
      const known = transactions.get(record.hash) ?? startTransaction(record)
      transactions.set(record.hash, known)
      addRecord(known, list, record)
    }
  return [...transactions.values()]
}

function startTransaction({ hash, blockNumber, blockHash, timeStamp }: ScanRecord) {
  const block = { height: blockNumber, hash: blockHash ?? '', time: new Date(timeStamp * 1000) }
  return { hash, block, tokens: [], innerPayments: [] }
}

function addRecord(transaction: HistoryTransaction, list: ScanList, record: ScanRecord): void {
  const { from, value: given, contractAddress, tokenID, tokenValue, isError } = record
  const to = record.to ?? ''
  const value = given || 0n
  const standard = standards[list]
  if (standard && contractAddress) {
    const amount = standard === 'erc20' ? value : tokenValue || 1n
    const tokenId = tokenID ?? undefined
    transaction.tokens.push({ contract: contractAddress, from, to, amount, tokenId, standard })
  } else if (list === 'txlistinternal') {
    const isPayment = isError !== '1' && !EXCLUDED_CALL_TYPES.includes(record.type)
    if (isPayment) transaction.innerPayments.push({ from, to, value })
  } else if (list === 'txlist') {
    transaction.call = {
      from,
      to,
      value,
      nonce: record.nonce || 0,
      input: record.input,
      fees: (record.gasUsed || 0n) * (record.gasPrice || 0n) + (record.L1FeesPaid || 0n),
      isFree: record.gasPrice === 0n,
      hasFailed: isError === '1' || record.txreceipt_status === '0',
    }
  }
}

async function readTokenAssets(
  config: EvmCurrencyConfig,
  logger: Logger,
  address: string,
  firstBlock = 0,
): Promise<Asset[]> {
  const { records } = await fetchScanList(config, 'tokentx', { address, firstBlock, sort: 'desc' })
  return toTokenAssets(new Set(records.map(record => record.contractAddress ?? '')), logger)
}
