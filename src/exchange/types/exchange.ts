import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import type { ExchangeType } from './exchange-type.ts'

/** Between which accounts money changes. Only a swap has a receiving one. */
export type Exchange = {
  fromAccount: AccountLike
  /** Of a token account. */
  fromParentAccount?: Account
  fromCurrency: CryptoOrTokenCurrency
  toAccount?: AccountLike
  toParentAccount?: Account
  toCurrency?: CryptoOrTokenCurrency
}

export type ExchangeParams = {
  exchangeType: ExchangeType
  provider: string
  exchange: Exchange
}

/** An exchange that the provider has signed, for the user and the device to accept. */
export type ExchangeOffer = ExchangeParams & {
  transaction: TransactionCommon
  /** The provider's offer, as the device checks it. */
  binaryPayload: Uint8Array
  signature: Uint8Array
  feesStrategy?: string
  /** Only of a swap, as is the rate. */
  swapId?: string
  rate?: number
}
