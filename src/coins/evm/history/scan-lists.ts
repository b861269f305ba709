import { z } from 'zod'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import { network } from '#core/network/network.ts'
import { readRecords } from '#core/network/read-records.ts'
import type { Params } from '#core/network/request-format.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import {
  type EtherscanLikeExplorerConfig,
  type EvmCurrencyConfig,
  isEtherscanLikeExplorer,
} from '../config.ts'
import { EtherscanLikeApiError, EtherscanLikeMisuseError } from '../errors.ts'
import { numericText, safeInteger } from '../node/node-shapes.ts'
import { retryUnlessRateLimited } from '../node/rate-limit.ts'

// The lists of the explorers that most public chains have.

const PAUSE_MS = 5000
const DEFAULT_RETRIES = 8
const BLOCK_PAGE_SIZE = 10_000

const optionalAmount = z.union([numericText, z.literal('')]).nullish()

const recordSchema = z
  .object({
    blockNumber: safeInteger,
    timeStamp: safeInteger,
    blockHash: z.string().nullish(),
    hash: z.string().nullish(),
    transactionHash: z.string().nullish(),
    nonce: z.union([safeInteger, z.literal('')]).nullish(),
    from: z.string(),
    to: z.string().nullish(),
    value: optionalAmount,
    gasPrice: optionalAmount,
    gasUsed: optionalAmount,
    L1FeesPaid: optionalAmount,
    isError: z.string().nullish(),
    txreceipt_status: z.string().nullish(),
    input: z.string().nullish(),
    contractAddress: z.string().nullish(),
    tokenID: z.string().nullish(),
    tokenValue: optionalAmount,
    type: z.string().nullish(),
    callType: z.string().nullish(),
    traceId: z.string().nullish(),
  })
  .transform(({ hash, transactionHash, type, callType, ...record }) => ({
    ...record,
    hash: hash ?? transactionHash ?? '',
    // Some explorers say "call" of every kind of call, and name the kind beside it.
    type: (callType || type || 'call').toLowerCase(),
  }))
  .refine(({ hash }) => hash)
export type ScanRecord = z.infer<typeof recordSchema>

/** Of all that were served, those that can be read. */
export type ScanPage = { records: ScanRecord[]; served: number }

export type ScanList = keyof typeof lists
const lists = {
  txlist: 'list_of_txs_by_address',
  tokentx: 'list_of_erc20_transfer_events_by_address',
  tokennfttx: 'list_of_erc721_transfer_events_by_address',
  token1155tx: undefined,
  txlistinternal: undefined,
} as const

/** Not every explorer has every list. */
const missingLists: Partial<Record<EtherscanLikeExplorerConfig['type'], ScanList[]>> = {
  blockscout: ['token1155tx'],
  corescan: ['token1155tx', 'txlistinternal'],
  cronos: ['txlistinternal'],
}

export type ListRequest = {
  address: string
  firstBlock?: number
  lastBlock?: number
  page?: number
  limit?: number
  sort: 'asc' | 'desc'
}

export function getScanExplorer({
  explorer,
  name,
}: EvmCurrencyConfig): EtherscanLikeExplorerConfig {
  if (isEtherscanLikeExplorer(explorer)) return explorer
  throw new EtherscanLikeMisuseError(`${name ?? 'This currency'} has no explorer of this kind`)
}

export async function fetchScanList(
  config: EvmCurrencyConfig,
  list: ScanList,
  { address, firstBlock, lastBlock, page = 1, limit, sort }: ListRequest,
): Promise<ScanPage> {
  const explorer = getScanExplorer(config)
  if (missingLists[explorer.type]?.includes(list)) return { records: [], served: 0 }
  const url = serviceUrl(explorer.uri, '')
  const window = {
    tag: 'latest',
    page,
    offset: limit,
    sort,
    startblock: firstBlock,
    endblock: lastBlock,
  }
  // The address may end with a key.
  const [base = '', key = ''] = url.split(/(?=\?)/)
  const path = `/accounts/${lists[list]}/${encodeURIComponent(address)}`
  const request =
    explorer.type === 'corescan'
      ? { url: serviceUrl(base, path) + key, params: window }
      : { url, params: { module: 'account', action: list, address, ...window } }
  return readPage(await fetchEtherscanLike(request, explorer.retries))
}

/** Of all addresses. */
export async function getEtherscanBlockInternalTransactions(
  config: EvmCurrencyConfig,
  height: number,
): Promise<ScanRecord[]> {
  if (!isEtherscanLikeExplorer(config.explorer)) return []
  const url = serviceUrl(config.explorer.uri, '')
  return readAllPages(async (page = '1') => {
    const window = { page, offset: BLOCK_PAGE_SIZE, sort: 'asc', startblock: height }
    const params = { module: 'account', action: 'txlistinternal', ...window, endblock: height }
    const { records, served } = await readPage(await fetchEtherscanLike({ url, params }, 0))
    const next = served === BLOCK_PAGE_SIZE ? String(Number(page) + 1) : undefined
    return { items: records, next }
  })
}

const readPage = async (served: unknown[]): Promise<ScanPage> => ({
  records: await readRecords('evm', served, record => [recordSchema.parse(record)]),
  served: served.length,
})

type ScanRequest = { url: string; params: Params }

/** Public explorers answer with "200 OK" whatever happened; a busy one says so in words. */
async function fetchEtherscanLike(
  request: ScanRequest,
  retries = DEFAULT_RETRIES,
): Promise<unknown[]> {
  return retryUnlessRateLimited(
    async () => {
      const { data } = await network(request)
      const isRefused = !Number(data?.status) && data?.message === 'NOTOK'
      if (Array.isArray(data?.result) && !isRefused) return data.result
      // Whatever else is no list is a failure: the account would seem to be empty.
      if (/^no .*found/i.test(data?.message)) return []
      const message = 'Error while fetching data from Etherscan like API'
      throw new EtherscanLikeApiError(message, { params: request.params, answer: data })
    },
    retries,
    PAUSE_MS,
    // `network` has asked again already where the explorer itself did not answer.
    error => (error as { answer?: unknown }).answer instanceof Object,
  )
}
