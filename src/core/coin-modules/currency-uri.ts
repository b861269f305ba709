import { findCryptoCurrencyByScheme } from '#core/currencies/crypto-currencies.ts'
import {
  type CurrencyUri,
  findMemo,
  type RequestQuery,
  readPaymentRequest,
} from '#core/currencies/payment-request.ts'
import { findCoinModuleOf } from './coin-module-registry.ts'

/** Reads a scanned or pasted text: a payment URI (BIP-21, EIP-681) or a bare address. */
export function parseCurrencyUri(text: string): CurrencyUri {
  const match = /^(?:([^:?]+):)?([^:?]+)(?:\?(.*))?$/s.exec(text)
  const [, scheme = '', address = '', search] = match ?? []
  const query = Object.fromEntries(new URLSearchParams(search))
  if (!match) return { address: text }
  const unknown = { address: text, isUnknownRequest: true } as const
  if (demandsTheUnknown(query)) return unknown

  const currency = findCryptoCurrencyByScheme(scheme.toLowerCase())
  if (currency) {
    const read = findCoinModuleOf(currency)?.readPaymentRequest ?? readPaymentRequest
    return read(address, query, currency) ?? unknown
  }
  // Exchanges also write a bare address with its tag, or a scheme of their own ("xrpl:").
  const memo = findMemo(query)
  return { address, ...(memo && { memo }) }
}

/** BIP-21: whoever does not know a "req-" key must not pay. */
function demandsTheUnknown(query: RequestQuery): boolean {
  return Object.keys(query).some(key => key.startsWith('req-'))
}
