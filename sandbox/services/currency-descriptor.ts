import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { type CryptoOrTokenCurrency, isTokenCurrency } from '#core/currencies/currency.ts'

/** What the device's Exchange app is told of a currency. The wallet only carries it. */
export type CurrencyDescriptor = {
  ticker: string
  decimals: number
  /** The app that knows its addresses and signs its payments. */
  app: string
  feeTicker: string
  feeDecimals: number
}

export function describeCurrency(currency: CryptoOrTokenCurrency): CurrencyDescriptor {
  const coin = isTokenCurrency(currency)
    ? getCryptoCurrencyById(currency.parentCurrencyId)
    : currency
  return {
    ticker: currency.ticker,
    decimals: currency.units[0]?.magnitude ?? 0,
    app: coin.managerAppName,
    feeTicker: coin.ticker,
    feeDecimals: coin.units[0]?.magnitude ?? 0,
  }
}
