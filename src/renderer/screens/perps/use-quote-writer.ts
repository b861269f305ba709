import type { BigNumber } from '#core/amounts/big-number.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { formatQuoteAmount } from '#exchange/quotes/quote-format.ts'

/** Writes an amount of whole units as the field above it does: "10,5 USDC". */
export function useQuoteWriter(): (amount: BigNumber, ticker: string) => string {
  const locale = useDisplayLocale()
  return (amount, ticker) =>
    formatQuoteAmount(amount, { locale, suffix: ticker, suffixSeparator: ' ' }).withSuffix
}
