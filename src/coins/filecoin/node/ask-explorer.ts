import { z } from 'zod'
import { createAsyncCache } from '#core/async/async-cache.ts'
import { getEnv } from '#core/env/env.ts'
import { log } from '#core/log/log.ts'
import { network } from '#core/network/network.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { FilecoinFeeEstimationFailed } from '../errors.ts'

/** Services of this kind write amounts as texts or as numbers. */
const amount = z.coerce.bigint()

async function ask<Schema extends z.ZodType>(
  schema: Schema,
  path: string,
  data?: object,
): Promise<z.infer<Schema>> {
  const base = getEnv('API_FILECOIN_ENDPOINT').replace(/\/$/, '')
  const url = serviceUrl(base, `/v2${path}`)
  const request = data ? { method: 'POST', data } : {}
  return schema.parse((await network({ ...request, url, exactNumbers: true })).data)
}

export const fetchFilecoinBalance = (address: string) =>
  ask(
    z.object({ total_balance: amount, spendable_balance: amount }),
    `/addresses/${address}/balance`,
  )

const networkStatus = z.object({
  current_block_identifier: z.object({ index: z.number(), hash: z.string().nullish() }),
})

export const fetchFilecoinNetworkStatus = () => ask(networkStatus, '/network/status')

const transaction = z.object({
  to: z.string(),
  from: z.string(),
  hash: z.string(),
  height: z.number(),
  /** In seconds. */
  timestamp: z.number(),
  amount,
  fee_data: z.object({ TotalCost: amount.nullish() }).nullish(),
  status: z.string(),
})
export type FilecoinRecord = z.infer<typeof transaction>

const tokenTransaction = z.object({
  to: z.string(),
  from: z.string(),
  timestamp: z.number(),
  tx_hash: z.string().nullish(),
  tx_cid: z.string().nullish(),
  amount,
  height: z.number(),
  status: z.string(),
  contract_address: z.string(),
})
export type TokenRecord = z.infer<typeof tokenTransaction>

/** The page after a full one may be empty. */
export const PAGE_SIZE = 1000

type PlaceInList = { fromHeight: number; offset?: number; limit?: number }

const writePlace = ({ fromHeight, offset = 0, limit = PAGE_SIZE }: PlaceInList) =>
  `from_height=${fromHeight}&offset=${offset}&limit=${limit}`

export async function fetchFilecoinTxsPage(
  address: string,
  place: PlaceInList,
): Promise<FilecoinRecord[]> {
  const page = z.object({ txs: z.array(transaction).nullish() })
  return (await ask(page, `/addresses/${address}/transactions?${writePlace(place)}`)).txs ?? []
}

export async function fetchFilecoinErc20TxsPage(
  address: string,
  place: PlaceInList,
): Promise<TokenRecord[]> {
  const page = z.object({ txs: z.array(tokenTransaction).nullish() })
  const path = `/addresses/${address}/transactions/erc20?${writePlace(place)}`
  return (await ask(page, path)).txs ?? []
}

export async function fetchFilecoinErc20Balance(
  address: string,
  contract: string,
): Promise<bigint> {
  const answer = z.object({ data: z.array(z.object({ balance: amount })).nullish() })
  const path = `/contract/${contract}/address/${address}/balance/erc20`
  return (await ask(answer, path)).data?.[0]?.balance ?? 0n
}

const estimate = z.object({
  gas_fee_cap: amount,
  gas_premium: amount,
  gas_limit: amount,
  /** Of the sender's next message. */
  nonce: amount,
})
export type FeeQuestion = {
  from: string
  to: string
  methodNum: number
  /** In base64. */
  params?: string
  value?: string
}

export async function fetchFilecoinEstimatedFees(question: FeeQuestion) {
  try {
    return await ask(estimate, '/fees/estimate', { ...question, blockIncl: 1 })
  } catch (error) {
    log('error', 'filecoin fetchEstimatedFees', error)
    throw new FilecoinFeeEstimationFailed(undefined, undefined, { cause: error })
  }
}

/**
 * While an amount is typed, the same question comes at every key. One with another recipient is not
 * the same: a contract needs more gas to pay somebody new, and without it the payment fails.
 */
export const fetchRecentFees = createAsyncCache(fetchFilecoinEstimatedFees, undefined, {
  ttl: 5000,
})

export const broadcastFilecoinMessage = (body: object) =>
  ask(z.object({ hash: z.string() }), '/transaction/broadcast', body)
