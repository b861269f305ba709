import { z } from 'zod'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getEnv } from '#core/env/env.ts'
import { type NetworkRequest, network } from '#core/network/network.ts'
import { readRecords } from '#core/network/read-records.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import type { SubmissionForm } from '../device-transaction.ts'

// The requests of the REST server that comes with the chain's node.

/** Of an address's transactions. */
export const MAX_PAGE_SIZE = 500

const input = z
  .object({
    previous_outpoint_address: z.string().nullish(),
    previous_outpoint_amount: z.number().nullish(),
  })
  .refine(
    ({ previous_outpoint_address: address, previous_outpoint_amount: amount }) =>
      !address || typeof amount === 'number',
    'It does not say what an address has paid',
  )

const indexedTransaction = z.object({
  transaction_id: z.string(),
  inputs: z.array(input).nullish(),
  /** Scripts of an unknown kind have no address. */
  outputs: z
    .array(z.object({ script_public_key_address: z.string().nullish(), amount: z.number() }))
    .nullish(),
  /** False until a block of the main chain has accepted it, which may never happen. */
  is_accepted: z.boolean().nullish(),
  accepting_block_blue_score: z.number().nullish(),
  block_hash: z.array(z.string()).nullish(),
  /** Milliseconds. */
  block_time: z.number(),
})
export type IndexedTransaction = z.infer<typeof indexedTransaction>

export type TransactionsPage = {
  transactions: IndexedTransaction[]
  /** Also of a page with nothing but odd records. */
  isEmpty: boolean
  nextPageBefore: string | null
}

export type KaspaUtxo = {
  address: string
  outpoint: { transactionId: string; index: number }
  utxoEntry: { amount: BigNumber; blockDaaScore: string; isCoinbase?: boolean }
}

/** The chain refuses to spend what a miner got before it has grown by so much. */
const COINBASE_MATURITY = 1000

type FeeBucket = { feerate?: number; estimatedSeconds?: number }
export type FeeEstimate = {
  priorityBucket: FeeBucket
  normalBuckets: FeeBucket[]
  lowBuckets: FeeBucket[]
}

export type NodeBlock = {
  header: { timestamp: string; blueScore: string }
  verboseData: { hash: string; isChainBlock?: boolean }
  transactions?: NodeTransaction[]
}
export type NodeTransaction = {
  mass?: string
  verboseData: { transactionId: string; computeMass?: string }
  outputs: { amount?: string | number; verboseData?: { scriptPublicKeyAddress?: string } }[]
}

async function ask<T>(path: string, request: Partial<NetworkRequest> = {}): Promise<T> {
  const url = serviceUrl(getEnv('API_KASPA_ENDPOINT'), path)
  return (await network<T>({ ...request, url })).data
}

const askAbout = <T>(path: string, addresses: string[]): Promise<T[]> =>
  ask(path, { method: 'POST', data: { addresses }, isQuestion: true })

export async function fetchBalances(addresses: string[]): Promise<Map<string, number>> {
  const found = await askAbout<{ address: string; balance: number }>(
    '/addresses/balances',
    addresses,
  )
  const balances = new Map(found.map(({ address, balance }) => [address, balance]))
  // A service may leave out all that have nothing. If it lists such ones, others are not empty.
  const isListed = [...balances.values()].some(balance => !balance)
  const isWhole = !isListed || addresses.every(address => Number.isFinite(balances.get(address)))
  if (!isWhole) throw new Error('The Kaspa indexer does not tell what each address has')
  return balances
}

export const fetchActivity = (addresses: string[]) =>
  askAbout<{ address: string; active: boolean; lastTxBlockTime?: number }>(
    '/addresses/active',
    addresses,
  )

/** Those that can be spent. */
export async function fetchUtxos(addresses: string[]): Promise<KaspaUtxo[]> {
  if (addresses.length === 0) return []
  const utxos = await askAbout<KaspaUtxo>('/addresses/utxos', addresses)
  const isMined = utxos.some(({ utxoEntry }) => utxoEntry.isCoinbase)
  const { virtualDaaScore = Infinity } = isMined ? await fetchNetworkInfo() : {}
  const isMature = ({ utxoEntry: { isCoinbase, blockDaaScore } }: KaspaUtxo) =>
    !isCoinbase || Number(blockDaaScore) + COINBASE_MATURITY <= Number(virtualDaaScore)
  return utxos.filter(isMature).map(({ utxoEntry, ...utxo }) => {
    const amount = new BigNumber(utxoEntry.amount)
    if (amount.isNaN()) throw new Error('The Kaspa indexer does not tell the value of a coin')
    return { ...utxo, utxoEntry: { ...utxoEntry, amount } }
  })
}

export async function fetchBalance(address: string): Promise<BigNumber> {
  const path = `/addresses/${encodeURIComponent(address)}/balance`
  return new BigNumber((await ask<{ balance: number }>(path)).balance)
}

/** Newest first; `before` is the next page's, as the last one has given it. */
export async function fetchTransactionsPage(
  address: string,
  { before, limit }: { before?: number | undefined; limit?: number | undefined },
): Promise<TransactionsPage> {
  const path = `/addresses/${encodeURIComponent(address)}/full-transactions-page`
  const { data, headers } = await network<unknown[]>({
    url: serviceUrl(getEnv('API_KASPA_ENDPOINT'), path),
    params: { before, limit, resolve_previous_outpoints: 'light' },
  })
  return {
    transactions: await readRecords('kaspa', data, one => [indexedTransaction.parse(one)]),
    isEmpty: data.length === 0,
    nextPageBefore: headers.get('X-Next-Page-Before'),
  }
}

export const fetchFeeEstimate = () => ask<FeeEstimate>('/info/fee-estimate')

export const fetchNetworkInfo = () =>
  ask<{ pastMedianTime?: string; virtualDaaScore?: string; virtualParentHashes: string[] }>(
    '/info/blockdag',
  )

export const fetchHeight = async (): Promise<number> =>
  Number((await ask<{ blueScore: number }>('/info/virtual-chain-blue-score')).blueScore)

export async function fetchLastBlock(): Promise<NodeBlock> {
  const [hash = ''] = (await fetchNetworkInfo()).virtualParentHashes
  return ask(`/blocks/${hash}`, { params: { includeTransactions: false } })
}

/** Several blocks may have the same height; one of them is of the main chain. */
export async function fetchBlock(height: number, includeTransactions: boolean): Promise<NodeBlock> {
  const params = { blueScore: height, includeTransactions }
  const blocks = await ask<NodeBlock[]>('/blocks-from-bluescore', { params })
  const block = blocks.find(({ verboseData }) => verboseData.isChainBlock) ?? blocks[0]
  if (!block) throw new Error(`kaspa: there is no block ${height}`)
  return block
}

export async function submitTransaction(form: SubmissionForm): Promise<{ txId?: string }> {
  const answer = await ask<{ transactionId?: string | null }>('/transactions', {
    method: 'POST',
    data: form,
  })
  return answer.transactionId ? { txId: answer.transactionId } : {}
}

export type IndexedDetails = {
  transaction_id: string
  subnetwork_id: string
  payload?: string | null
  inputs?: { previous_outpoint_hash: string; previous_outpoint_index: string | number }[] | null
  outputs?: { amount: number; script_public_key: string }[] | null
}

export const fetchTransaction = (id: string) => ask<IndexedDetails>(`/transactions/${id}`)
