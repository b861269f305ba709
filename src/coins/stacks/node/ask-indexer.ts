import { z } from 'zod'
import { createAsyncCache } from '#core/async/async-cache.ts'
import { getEnv } from '#core/env/env.ts'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import type { BlockInfo } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { type NetworkRequest, network } from '#core/network/network.ts'
import { findOnService, isHttpError, isOutage } from '#core/network/network-errors.ts'
import { requireChain } from '#core/network/right-chain.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { getStacksNetwork } from '../config.ts'
import { type IndexerTransaction, indexerTransaction } from './records.ts'

// Every path of the node and of the indexer beside it.

const PAGE_SIZE = 50

const getBase = () => getEnv('API_STACKS_ENDPOINT').replace(/\/$/, '')

/** For the chain's library, which joins its own paths to it. */
export const getStacksApiEndpoint = (): string => serviceUrl(getBase(), '')

async function ask<Schema extends z.ZodType>(
  schema: Schema,
  path: string,
  request: Partial<NetworkRequest> = {},
): Promise<z.infer<Schema>> {
  return schema.parse((await network({ ...request, url: serviceUrl(getBase(), path) })).data)
}

/** Reads on until a page is the last one, or `isEnough`. */
function askAllPages<Item>(
  schema: z.ZodType<Item>,
  path: string,
  {
    isEnough = () => false,
    params,
  }: { isEnough?(page: Item[]): boolean; params?: Record<string, string> } = {},
): Promise<Item[]> {
  const page = z.object({ total: z.number(), results: z.array(schema) })
  return readAllPages(async (offset = '0') => {
    const { total, results } = await ask(page, path, {
      params: { ...params, offset, limit: PAGE_SIZE },
    })
    const next = Number(offset) + PAGE_SIZE
    const isLast = next >= total || results.length === 0 || isEnough(results)
    return { items: results, next: isLast ? undefined : String(next) }
  })
}

/** `locked` is a part of the balance. */
export const fetchStxBalance = (address: string) =>
  ask(
    z.object({ balance: exactNumber, locked: exactNumber }),
    `/extended/v2/addresses/${address}/balances/stx`,
  )

export const fetchFungibleTokenBalances = (address: string) =>
  askAllPages(
    // One that does not tell its balance keeps the known one.
    z.object({ token: z.string(), balance: exactNumber.nullable().catch(null) }),
    `/extended/v2/addresses/${address}/balances/ft`,
  )

const place = z.object({ tx: z.object({ block_height: z.number() }) })

/**
 * Newest first, from this height and perhaps some before it. Each is read by itself, since the indexer
 * writes odd ones now and then.
 */
export const fetchStacksTransactions = (address: string, minHeight: number): Promise<unknown[]> =>
  askAllPages(z.unknown(), `/extended/v2/addresses/${address}/transactions`, {
    isEnough: page => {
      const oldest = page.map(entry => place.safeParse(entry).data).findLast(Boolean)
      return !!oldest && oldest.tx.block_height < minHeight
    },
  })

export const fetchTransactionsOfBlock = (height: number): Promise<IndexerTransaction[]> =>
  askAllPages(indexerTransaction, `/extended/v2/blocks/${height}/transactions`)

/** Those that the address has sent and no block has yet. */
export const fetchPendingStacksTransactions = (address: string) =>
  askAllPages(z.looseObject({ tx_id: z.string() }), '/extended/v1/tx/mempool', {
    params: { sender_address: address },
  })

/** Which version of the indexer answers, and up to which block it has read. */
export const fetchStacksApiStatus = () => ask(z.looseObject({ status: z.string() }), '/extended')

const nonces = z.object({
  possible_next_nonce: z.number(),
  detected_missing_nonces: z.array(z.number()).nullish(),
})

/** A gap holds back all that follows it, so it is filled first. */
export async function fetchNextNonce(address: string): Promise<bigint> {
  const { possible_next_nonce, detected_missing_nonces } = await ask(
    nonces,
    `/extended/v1/address/${address}/nonces`,
  )
  return BigInt(Math.min(possible_next_nonce, ...(detected_missing_nonces ?? [])))
}

const block = z.object({ height: z.number(), hash: z.string(), block_time: z.number() })

export async function fetchStacksBlock(heightOrHash: number | string): Promise<BlockInfo> {
  const found = await ask(block, `/extended/v2/blocks/${heightOrHash}`)
  return { height: found.height, hash: found.hash, time: new Date(found.block_time * 1000) }
}

/** One that left the queue without a block can never happen any more. */
export async function hasStacksTransaction(id: string): Promise<boolean> {
  const transaction = z.object({ tx_status: z.string() })
  const found = await findOnService(ask(transaction, `/extended/v1/tx/${id}`))
  return !!found && !found.tx_status.startsWith('dropped')
}

const poxInfo = z.object({
  contract_id: z.string(),
  current_cycle: z.object({ id: z.number() }),
  next_cycle: z.object({ blocks_until_prepare_phase: z.number() }),
  current_burnchain_block_height: z.number(),
})
export type PoxInfo = z.infer<typeof poxInfo>

export async function fetchPoxInfo(): Promise<PoxInfo> {
  const info = await ask(poxInfo, '/v2/pox')
  // Of all that is asked, only the owner of this contract tells the network.
  const isOfTests = info.contract_id.startsWith('ST')
  if (getStacksNetwork() === 'mainnet') {
    requireChain('Stacks (mainnet)', isOfTests ? 'Stacks (test network)' : undefined)
  }
  return info
}

/** While a transaction is typed, at every key. */
export const fetchRecentPoxInfo = createAsyncCache(fetchPoxInfo, () => getBase(), { ttl: 20_000 })

const tokenMetadata = z.object({ results: z.array(z.object({ asset_identifier: z.string() })) })

/** The names of the tokens that an address or a contract has issued: none where the service refuses. */
export const fetchStacksTokenMetadata = createAsyncCache(
  async (addressOrContract: string): Promise<string[]> => {
    const path = `/metadata/v1/ft?address=${encodeURIComponent(addressOrContract)}`
    try {
      return (await ask(tokenMetadata, path)).results.map(one => one.asset_identifier)
    } catch (error) {
      if (!isHttpError(error) || isOutage(error)) throw error
      return []
    }
  },
  undefined,
  { ttl: 60 * 60 * 1000 },
)

const estimate = z.object({ estimations: z.array(z.object({ fee: z.number() })).min(1) })

export async function fetchFeeOfPayload(payload: string, length: number): Promise<bigint> {
  const data = { transaction_payload: payload, estimated_len: length }
  const request = { method: 'POST', data, isQuestion: true }
  const answer = await ask(estimate, '/v2/fees/transaction', request)
  return BigInt(Math.round(answer.estimations[0]?.fee ?? 0))
}

/** What each byte of a plain payment costs. */
export const fetchTransferFeeRate = () => ask(z.number(), '/v2/fees/transfer')

export const postStacksTransaction = (bytes: Uint8Array) =>
  ask(z.string().min(64), '/v2/transactions', {
    method: 'POST',
    data: bytes,
    headers: { 'Content-Type': 'application/octet-stream' },
  })
