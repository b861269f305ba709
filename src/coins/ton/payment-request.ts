import type { CryptoCurrency } from '#core/currencies/currency.ts'
import type { CurrencyUri, RequestQuery } from '#core/currencies/payment-request.ts'
import { readPositiveAmount } from '#core/currencies/uri-amount.ts'

/**
 * Reads what follows "ton:" in "ton://transfer/<address>?amount=<nanotons>&text=<comment>"; gives
 * nothing for a request that runs a contract with data of its own.
 */
export function parseTonRequest(
  target: string,
  query: RequestQuery,
  currency: CryptoCurrency,
): CurrencyUri | undefined {
  const address = target.replace(/^\/\/transfer\//, '')
  const { amount: nanotons, text: memo, ...others } = query
  if (address.includes('/') || 'bin' in query || 'init' in query) return undefined
  // With a jetton's address, the amount is one of that token.
  const { jetton: tokenAddress } = query
  const amount = tokenAddress ? undefined : readPositiveAmount(nanotons)
  return {
    ...others,
    address,
    currency,
    ...(tokenAddress && { tokenAddress }),
    ...(amount && { amount }),
    ...(memo && { memo }),
  }
}
