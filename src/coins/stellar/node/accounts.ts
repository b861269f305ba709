import { z } from 'zod'
import { createAsyncCache } from '#core/async/async-cache.ts'
import type { Asset, CoinApiContext } from '#core/model/coin-api.ts'
import { findOnService } from '#core/network/network-errors.ts'
import { type AssetRecord, readAsset, toStroops } from '../assets.ts'
import { BASE_RESERVE } from '../config.ts'
import { askHorizon } from './ask-horizon.ts'

type BalanceRecord = AssetRecord & {
  balance: string | null
  limit?: string
  selling_liabilities?: string
  buying_liabilities?: string
  /** False while the issuer has frozen it. */
  is_authorized?: boolean
  liquidity_pool_id?: string
}

export type AccountRecord = {
  /** Of its latest transaction. */
  sequence: string
  subentry_count: number
  num_sponsoring: number
  num_sponsored: number
  balances: BalanceRecord[]
  thresholds: { med_threshold: number }
  signers: { key: string; weight: number }[]
  /** Texts in base64. */
  data: Record<string, string | undefined>
}

export type Holding = {
  asset: Asset
  value: bigint
  /** Of a token, when Horizon does not tell how much there is. */
  isUntold?: boolean
  /** What offers, the reserve or the issuer keep from being sent. */
  locked: bigint
  /** How much more it can take. */
  room: bigint
}

/** `null` would count as an account that nobody has funded, and in a figure as 0. */
const accountAnswer = z.looseObject({
  subentry_count: z.int(),
  num_sponsoring: z.int(),
  num_sponsored: z.int(),
})

/** Undefined for an address that nobody has funded yet. */
export async function fetchAccount(
  context: CoinApiContext,
  address: string,
): Promise<AccountRecord | undefined> {
  const answer = await findOnService(askHorizon(context, `/accounts/${address}`))
  return answer === undefined ? undefined : (accountAnswer.parse(answer) as AccountRecord)
}

/** Screens need it at every key. */
export const fetchRecentAccount = createAsyncCache(
  fetchAccount,
  ({ currencyId }, address) => `${currencyId} ${address}`,
  { ttl: 10_000 },
)

/** The coin comes first. */
export function listHoldings(account: AccountRecord): Holding[] {
  const holdings = account.balances.map((record): Holding => {
    const { liquidity_pool_id: pool, limit, buying_liabilities, is_authorized } = record
    const asset = pool ? { type: POOL_SHARES, assetReference: pool } : readAsset(record)
    if (typeof record.balance !== 'string' && asset.type !== 'native') {
      return { asset, value: 0n, isUntold: true, locked: 0n, room: 0n }
    }
    const value = toStroops(record.balance)
    const offered = toStroops(record.selling_liabilities ?? '0')
    const reserve = asset.type === 'native' ? getReserve(account) : 0n
    return {
      asset,
      value,
      locked: is_authorized === false ? value : offered + reserve,
      room:
        is_authorized === false || !limit
          ? 0n
          : toStroops(limit) - value - toStroops(buying_liabilities ?? '0'),
    }
  })
  const isCoin = ({ asset }: Holding) => asset.type === 'native'
  return [...holdings.filter(isCoin), ...holdings.filter(holding => !isCoin(holding))]
}

const POOL_SHARES = 'liquidity_pool_shares'

function getReserve({ subentry_count, num_sponsoring, num_sponsored }: AccountRecord): bigint {
  return BigInt(2 + subentry_count + num_sponsoring - num_sponsored) * BASE_RESERVE
}
