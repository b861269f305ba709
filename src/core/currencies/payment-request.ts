import type { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoCurrency } from './currency.ts'
import { readPositiveAmount } from './uri-amount.ts'

/** What a payment request asks for. Its further query keys stand beside the known fields. */
export type CurrencyUri = {
  address: string
  currency?: CryptoCurrency
  /** Of the token that is asked for, in place of the currency's coin. */
  tokenAddress?: string
  /** In the currency's smallest unit. */
  amount?: BigNumber
  /** The memo or tag by which the recipient tells its customers apart, as it stands there. */
  memo?: string
  /** The link demands what nobody here knows, so it must not be paid. Then it is the address, too. */
  isUnknownRequest?: true
  userGasLimit?: BigNumber
  gasPrice?: BigNumber
} & Record<string, unknown>

export type RequestQuery = Record<string, string>

/** Reads what follows the scheme; gives nothing for a demand that the wallet cannot meet. */
export type ReadPaymentRequest = (
  target: string,
  query: RequestQuery,
  currency: CryptoCurrency,
) => CurrencyUri | undefined

/** The usual form, BIP-21: the amount counts whole units. */
export function readPaymentRequest(
  address: string,
  { amount: wanted, ...others }: RequestQuery,
  currency: CryptoCurrency,
): CurrencyUri {
  const amount = readPositiveAmount(wanted, currency.units[0]?.magnitude)
  const memo = findMemo(others)
  return { ...others, address, currency, ...(amount && { amount }), ...(memo && { memo }) }
}

/** XRP's links have a destination tag. */
const MEMO_KEYS = ['memo', 'dt', 'tag']

export const findMemo = (query: RequestQuery) => MEMO_KEYS.map(key => query[key]).find(Boolean)
