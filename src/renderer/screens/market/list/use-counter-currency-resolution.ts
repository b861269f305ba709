import { useSupportedCounterCurrencies } from '#core/market/use-market.ts'

type Input = {
  counterCurrency: string
  fallbackForCryptoCountervalues?: boolean
  isCryptoCountervalue?: boolean
}

/** In which money to ask for prices. What the price source does not know is asked in dollars. */
export function useMarketCounterCurrencyResolution({
  counterCurrency,
  fallbackForCryptoCountervalues = false,
  isCryptoCountervalue = false,
}: Input) {
  const { supportedCounterCurrencies, isError } = useSupportedCounterCurrencies()
  const displayCounterCurrency = counterCurrency.toLowerCase()
  const isFallback = fallbackForCryptoCountervalues && isCryptoCountervalue
  const needsUsdFallback =
    isFallback || supportedCounterCurrencies?.includes(displayCounterCurrency) === false
  return {
    displayCounterCurrency,
    needsUsdFallback,
    requestCounterCurrency: needsUsdFallback ? 'usd' : displayCounterCurrency,
    isResolutionLoading:
      displayCounterCurrency !== 'usd' && !isFallback && !supportedCounterCurrencies && !isError,
    supportedCounterCurrencies,
  }
}
