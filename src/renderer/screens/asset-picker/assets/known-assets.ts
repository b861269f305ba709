import { listSupportedCryptoCurrencies } from '#core/coin-modules/supported-currencies.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import type { AssetsData } from '#core/market/assets-data.ts'

/**
 * What the wallet can offer by itself. Without the service that lists the assets, people still have
 * to reach their accounts.
 */
export function listKnownAssets(own: CryptoOrTokenCurrency[], search = ''): AssetsData {
  const coins = listSupportedCryptoCurrencies().filter(({ isTestnetFor }) => !isTestnetFor)
  const currencies = [...own, ...coins].filter(currency => isFoundBy(search, currency))
  return {
    cryptoAssets: Object.fromEntries(
      currencies.map(({ id, name, ticker }) => [id, { id, name, ticker, assetsIds: { [id]: id } }]),
    ),
    cryptoOrTokenCurrencies: Object.fromEntries(currencies.map(one => [one.id, one])),
    currenciesOrder: { key: '', order: '', metaCurrencyIds: currencies.map(({ id }) => id) },
    networks: {},
    interestRates: {},
    markets: {},
    pagination: {},
  }
}

export function isFoundBy(search: string, { name, ticker }: { name: string; ticker: string }) {
  return `${name} ${ticker}`.toLowerCase().includes(search.toLowerCase())
}
