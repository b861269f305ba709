import { createAsyncCache } from '#core/async/async-cache.ts'
import { askMirror, type WholeNumber } from './mirror-node.ts'

type Fraction = { numerator: WholeNumber; denominator: WholeNumber }

export type TokenRecord = {
  token_id: string
  symbol: string
  decimals: WholeNumber
  treasury_account_id?: string
  custom_fees?: {
    fixed_fees?: {
      amount: WholeNumber
      collector_account_id: string
      /** Missing when the fee is in the coin. */
      denominating_token_id?: string | null
    }[]
    fractional_fees?: {
      amount: Fraction
      minimum: WholeNumber
      maximum?: WholeNumber | null
      collector_account_id: string
      /** The sender pays it on top; otherwise less arrives. */
      net_of_transfers: boolean
    }[]
  }
}

export const fetchToken = (id: string) => askMirror<TokenRecord>(`tokens/${id}`)

/** Screens need it at every key. */
export const fetchRecentToken = createAsyncCache(fetchToken, id => id, { ttl: 60_000 })

/** What the sender pays the token's issuer, in each asset. */
export type IssuerFees = { coins: bigint; ownToken: bigint; others: Map<string, bigint> }

export function computeIssuerFees(
  { token_id, treasury_account_id, custom_fees = {} }: TokenRecord,
  sender: string,
  amount: bigint,
): IssuerFees {
  const fees: IssuerFees = { coins: 0n, ownToken: 0n, others: new Map() }
  if (treasury_account_id === sender) return fees
  const { fixed_fees = [], fractional_fees = [] } = custom_fees
  for (const { amount, collector_account_id, denominating_token_id: asset } of fixed_fees) {
    if (collector_account_id === sender) continue
    const fee = BigInt(amount)
    if (!asset) fees.coins += fee
    else if (asset === token_id) fees.ownToken += fee
    else fees.others.set(asset, (fees.others.get(asset) ?? 0n) + fee)
  }
  for (const fee of fractional_fees) {
    if (!fee.net_of_transfers || fee.collector_account_id === sender) continue
    const { numerator, denominator } = fee.amount
    const share = (amount * BigInt(numerator)) / BigInt(denominator)
    const most = fee.maximum ? BigInt(fee.maximum) : share
    const capped = share > most ? most : share
    fees.ownToken += capped < BigInt(fee.minimum) ? BigInt(fee.minimum) : capped
  }
  return fees
}
