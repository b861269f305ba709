import type { BigNumber } from '#core/amounts/big-number.ts'
import { findCryptoCurrencyByScheme } from './crypto-currencies.ts'
import type { CryptoCurrency } from './currency.ts'
import { parseEthereumRequest } from './ethereum-uri.ts'
import { parseTonRequest } from './ton-uri.ts'
import { readPositiveAmount } from './uri-amount.ts'

/** What a payment request asks for. Its further query keys stand beside the known fields. */
export type CurrencyUri = {
  address: string
  currency?: CryptoCurrency
  /** In the currency's smallest unit. */
  amount?: BigNumber
  /** The memo or tag by which the recipient tells its customers apart, as it stands there. */
  memo?: string
  /** The link demands what nobody here knows, so it must not be paid. Then it is the address, too. */
  isUnknownRequest?: true
  userGasLimit?: BigNumber
  gasPrice?: BigNumber
} & Record<string, unknown>

/** XRP's links have a destination tag. */
const MEMO_KEYS = ['memo', 'dt', 'tag']

/** On these chains the scheme is part of the address. */
const addressWithScheme = new Set(['kaspa'])

/** Reads a scanned or pasted text: a payment URI (BIP-21, EIP-681) or a bare address. */
export function parseCurrencyUri(text: string): CurrencyUri {
  const match = /^(?:([^:?]+):)?([^:?]+)(?:\?(.*))?$/s.exec(text)
  const [, scheme = '', address = '', search] = match ?? []
  const query = Object.fromEntries(new URLSearchParams(search))
  const unknown = { address: text, isUnknownRequest: true } as const
  if (!match) return { address: text }
  if (demandsTheUnknown(query)) return unknown

  const memo = MEMO_KEYS.map(key => query[key]).find(Boolean)
  const currency = findCryptoCurrencyByScheme(scheme.toLowerCase())
  // Exchanges also write a bare address with its tag.
  if (!currency) return { address, ...(memo && !scheme && { memo }) }
  if (currency.id === 'ethereum') return parseEthereumRequest(address, query) ?? unknown
  if (currency.id === 'ton') return parseTonRequest(address, query, currency) ?? unknown

  const { amount: wanted, ...others } = query
  const amount = countsTokens(query)
    ? undefined
    : readPositiveAmount(wanted, currency.units[0]?.magnitude)
  return {
    ...others,
    address: addressWithScheme.has(currency.id) ? `${currency.scheme}:${address}` : address,
    currency,
    ...(amount && { amount }),
    ...(memo && { memo }),
  }
}

/** BIP-21: whoever does not know a "req-" key must not pay. */
function demandsTheUnknown(query: Record<string, string>): boolean {
  return Object.keys(query).some(key => key.startsWith('req-'))
}

/** In Solana Pay this key says that the amount is not one of the coin. */
function countsTokens(query: Record<string, string>): boolean {
  return 'spl-token' in query
}
