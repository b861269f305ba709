import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import type { AccountLike } from '#core/model/account.ts'

/** One asset of a list: what the user holds of it, or a well-known one that the user could hold. */
export type AssetEntry = {
  currency: CryptoOrTokenCurrency
  /** In the smallest unit. */
  balance: number
  /** The countervalue in the smallest unit; 0 without a price. */
  value: number
  /** The share of everything, from 0 to 1. */
  distribution: number
  accounts: AccountLike[]
  isPlaceholder: boolean
  marketId?: string | undefined
}

/** An entry with what a table says about its price. */
export type AssetRow = AssetEntry & {
  /** The market's price of one unit, in whole units of the countervalue currency. */
  marketPrice?: number | undefined
  /** The change over the range as a fraction; null when it is unknown. */
  trend: number | null
}
