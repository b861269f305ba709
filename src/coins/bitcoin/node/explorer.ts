import type { z } from 'zod'
import { BigNumber } from '#core/amounts/big-number.ts'
import { createAsyncCache } from '#core/async/async-cache.ts'
import { network } from '#core/network/network.ts'
import type { Params } from '#core/network/request-format.ts'
import { InfrastructureError } from '../errors.ts'
import {
  blockSchema,
  broadcastSchema,
  type ExplorerBlock,
  type ExplorerTransaction,
  explorerPaths,
  feesSchema,
  networkSchema,
  type TransactionPage,
  type TransactionsQuery,
  transactionHexSchema,
  transactionPageSchema,
  transactionSchema,
  utxoPageSchema,
} from './explorer-protocol.ts'

export type ExplorerOptions = {
  baseUrl: string
  /** Entries of one page. */
  batchSize: number
}

/** What the wallet asks of the explorer of one chain. Failures reach the caller as they are. */
export type Explorer = {
  baseUrl: string
  batchSize: number
  getLatestBlock(): Promise<ExplorerBlock>
  getBlockByHeight(height: number): Promise<ExplorerBlock | null>
  getBlockTransactions(height: number): AsyncGenerator<ExplorerTransaction[]>
  /** Page by page. Transactions in blocks come oldest first, from the given height on. */
  getTxsSinceBlockheight(
    address: string,
    query: { height: number } | { pending: true },
  ): AsyncGenerator<ExplorerTransaction[]>
  /** One page; its token asks for the next. */
  getTransactionPage(address: string, query: TransactionsQuery): Promise<TransactionPage>
  /** The unspent outputs of an address, as the explorer has them, page by page. */
  getUtxos(address: string): AsyncGenerator<unknown[]>
  /** The raw transaction, which never changes: it is asked for once. */
  getTxHex(id: string): Promise<string>
  /** The transaction with what has become of its outputs. */
  fetchUtxoTx(id: string): Promise<ExplorerTransaction>
  /** Gives the id of the transaction. */
  broadcastTx(hex: string): Promise<string>
  /** Satoshis per 1000 virtual bytes, by the number of blocks until the confirmation. */
  getFees(): Promise<Record<string, unknown>>
  getRelayFees(): Promise<RelayFees>
}

/** In satoshis per virtual byte. */
export type RelayFees = { relayFee: BigNumber; incrementalFee: BigNumber }

/** Of one list. */
const MOST_PAGES = 1000
const KEPT_TRANSACTIONS = 10_000

export function createExplorer({ baseUrl, batchSize }: ExplorerOptions): Explorer {
  const ask = async <Shape extends z.ZodType>(
    path: string,
    shape: Shape,
    params: Params = {},
  ): Promise<z.infer<Shape>> => {
    // One output may be worth more than a plain number holds, also somebody else's.
    const { data } = await network({ url: baseUrl + path, params, exactNumbers: true })
    const answer = shape.safeParse(data)
    if (answer.success) return answer.data
    throw new InfrastructureError(`${path} has an unusable answer`, {}, { cause: answer.error })
  }

  async function* walkPages<Item>(
    path: string,
    shape: z.ZodType<{ data: Item[]; token?: string | null }>,
    params: Params = {},
  ): AsyncGenerator<Item[]> {
    const tokens: (string | null | undefined)[] = []
    let token: string | null | undefined
    do {
      if (tokens.includes(token)) throw new InfrastructureError(`${path} repeats a page`)
      if (tokens.length === MOST_PAGES) throw new InfrastructureError(`${path} has no end`)
      tokens.push(token)
      const page = await ask(path, shape, { ...params, batch_size: batchSize, token })
      yield page.data
      token = page.token
    } while (token)
  }

  return {
    baseUrl,
    batchSize,
    getLatestBlock: () => ask(explorerPaths.latestBlock, blockSchema),
    getBlockByHeight: height => ask(explorerPaths.block(height), blockSchema.nullable()),
    getBlockTransactions: height =>
      walkPages(explorerPaths.blockTransactions(height), transactionPageSchema),
    getTxsSinceBlockheight(address, query) {
      const range: TransactionsQuery =
        'height' in query ? { from_height: query.height, order: 'asc' } : query
      return walkPages(explorerPaths.addressTransactions(address), transactionPageSchema, range)
    },
    getTransactionPage: (address, params) =>
      ask(explorerPaths.addressTransactions(address), transactionPageSchema, params),
    getUtxos: address => walkPages(explorerPaths.addressUtxos(address), utxoPageSchema),
    getTxHex: createAsyncCache(
      async id => (await ask(explorerPaths.transactionHex(id), transactionHexSchema)).hex,
      id => id,
      { ttl: Number.POSITIVE_INFINITY, max: KEPT_TRANSACTIONS },
    ),
    fetchUtxoTx: id => ask(explorerPaths.transaction(id), transactionSchema),
    broadcastTx: async hex => {
      const url = baseUrl + explorerPaths.broadcast
      const { data } = await network({ url, method: 'POST', data: { hex } })
      // Not `ask`: it would turn an unreadable answer into a failure, and the payment may have been made.
      return broadcastSchema.parse(data).id
    },
    getFees: () => ask(explorerPaths.fees, feesSchema),
    getRelayFees: async () => {
      const { relay_fee, incremental_fee } = await ask(explorerPaths.network, networkSchema)
      return { relayFee: toRate(relay_fee), incrementalFee: toRate(incremental_fee) }
    },
  }
}

/** From coins per 1000 virtual bytes, as nodes tell it. */
function toRate(fee: number): BigNumber {
  return new BigNumber(fee).shiftedBy(5)
}
