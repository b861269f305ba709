import { listSupportedCryptoCurrencies } from '#core/coin-modules/supported-currencies.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { AssetCategory, type AssetsData } from '#core/market/assets-data.ts'
import { indexStablecoins, type Stablecoin } from '#core/market/stablecoins.ts'

/**
 * What the wallet can offer by itself. Without the service that lists the assets, people still have
 * to reach their accounts.
 */
export const listKnownAssets = (own: CryptoOrTokenCurrency[], search = ''): AssetsData =>
  describeAssets(
    [...own, ...listSupportedCryptoCurrencies().filter(({ isTestnetFor }) => !isTestnetFor)],
    search,
  )

/** Of a category, the wallet knows at most those that the user has. Nothing without any. */
export function listOwnOfCategory(
  category: string,
  own: CryptoOrTokenCurrency[],
  stablecoins: readonly Stablecoin[],
  search = '',
): AssetsData | undefined {
  if (category !== AssetCategory.Stablecoins) return undefined
  const find = indexStablecoins(stablecoins)
  const held = own.filter(find)
  return held.length > 0 ? describeAssets(held, search, find) : undefined
}

type Asset = Pick<AssetsData['cryptoAssets'][string], 'id' | 'name' | 'ticker'>

/** `find` tells which asset a currency is on its network. Others are one by themselves. */
function describeAssets(
  all: CryptoOrTokenCurrency[],
  search: string,
  find: (currency: CryptoOrTokenCurrency) => Asset | undefined = () => undefined,
): AssetsData {
  const currencies = all.filter(currency => isFoundBy(search, currency))
  const cryptoAssets: AssetsData['cryptoAssets'] = {}
  for (const currency of currencies) {
    const { id, name, ticker } = find(currency) ?? currency
    const assetsIds = { ...cryptoAssets[id]?.assetsIds, [currency.id]: currency.id }
    cryptoAssets[id] = { id, name, ticker, assetsIds }
  }
  return {
    cryptoAssets,
    cryptoOrTokenCurrencies: Object.fromEntries(currencies.map(one => [one.id, one])),
    currenciesOrder: { key: '', order: '', metaCurrencyIds: Object.keys(cryptoAssets) },
    networks: {},
    interestRates: {},
    markets: {},
    pagination: {},
  }
}

export function isFoundBy(search: string, { name, ticker }: { name: string; ticker: string }) {
  return `${name} ${ticker}`.toLowerCase().includes(search.toLowerCase())
}
