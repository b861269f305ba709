import { z } from 'zod'
import { createAsyncCache } from '#core/async/async-cache.ts'
import { getEnv } from '#core/env/env.ts'
import { log } from '#core/log/log.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { type NetworkRequest, network } from '#core/network/network.ts'
import { isOutage } from '#core/network/network-errors.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { FilecoinFeeEstimationFailed } from '../errors.ts'

async function ask<Schema extends z.ZodType>(
  schema: Schema,
  path: string,
  request: Pick<NetworkRequest, 'method' | 'data' | 'isQuestion'> = {},
): Promise<z.infer<Schema>> {
  const base = getEnv('API_FILECOIN_ENDPOINT').replace(/\/$/, '')
  const url = serviceUrl(base, `/v2${path}`)
  return schema.parse((await network({ ...request, url, exactNumbers: true })).data)
}

export const fetchFilecoinBalance = (address: string) =>
  ask(
    z.object({ total_balance: exactNumber, spendable_balance: exactNumber }),
    `/addresses/${address}/balance`,
  )

const networkStatus = z.object({
  current_block_identifier: z.object({ index: z.number(), hash: z.string().nullish() }),
})

export const fetchFilecoinNetworkStatus = () => ask(networkStatus, '/network/status')

/** A word, or the exit code of a contract. */
const status = z.union([z.string(), z.number()]).transform(String)

export const coinRecord = z.object({
  to: z.string(),
  from: z.string(),
  hash: z.string(),
  height: z.number(),
  /** In seconds. */
  timestamp: z.number(),
  amount: exactNumber,
  fee_data: z.object({ TotalCost: exactNumber.nullish() }).nullish(),
  status,
})
export type CoinRecord = z.infer<typeof coinRecord>

export const tokenRecord = z.object({
  to: z.string(),
  from: z.string(),
  timestamp: z.number(),
  tx_hash: z.string().nullish(),
  tx_cid: z.string().nullish(),
  amount: exactNumber,
  height: z.number(),
  status,
  contract_address: z.string(),
})
export type TokenRecord = z.infer<typeof tokenRecord>

/** The page after a full one may be empty. */
export const PAGE_SIZE = 1000

type PlaceInList = { fromHeight: number; offset?: number; limit?: number }

const writePlace = ({ fromHeight, offset = 0, limit = PAGE_SIZE }: PlaceInList) =>
  `from_height=${fromHeight}&offset=${offset}&limit=${limit}`

const page = z.object({ txs: z.array(z.unknown()).nullable() })

/** The caller checks the shape of the records: one may be odd. */
export async function fetchFilecoinTxsPage(
  address: string,
  place: PlaceInList,
): Promise<unknown[]> {
  return (await ask(page, `/addresses/${address}/transactions?${writePlace(place)}`)).txs ?? []
}

/** Here, too. */
export async function fetchFilecoinErc20TxsPage(
  address: string,
  place: PlaceInList,
): Promise<unknown[]> {
  const path = `/addresses/${address}/transactions/erc20?${writePlace(place)}`
  return (await ask(page, path)).txs ?? []
}

const tokenBalance = z.object({ data: z.array(z.object({ balance: exactNumber })).nullable() })

/** Nothing when the service cannot tell it: one broken contract must not hold up the others. */
export async function fetchFilecoinErc20Balance(
  address: string,
  contract: string,
): Promise<bigint | undefined> {
  const path = `/contract/${contract}/address/${address}/balance/erc20`
  try {
    return (await ask(tokenBalance, path)).data?.[0]?.balance ?? 0n
  } catch (error) {
    if (isOutage(error)) throw error
    log('filecoin', `${contract} does not tell its balances`, error)
    return undefined
  }
}

const estimate = z.object({
  gas_fee_cap: exactNumber,
  gas_premium: exactNumber,
  gas_limit: exactNumber,
  /** Of the sender's next message. */
  nonce: exactNumber,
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
    return await ask(estimate, '/fees/estimate', {
      method: 'POST',
      data: { ...question, blockIncl: 1 },
      isQuestion: true,
    })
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

export const broadcastFilecoinMessage = (data: object) =>
  ask(z.object({ hash: z.string() }), '/transaction/broadcast', { method: 'POST', data })
