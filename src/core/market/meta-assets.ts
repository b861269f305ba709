import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import type { AssetsData } from './assets-data.ts'

/** The currency that stands for an asset: its own coin where there is one. */
export function pickMetaCurrencyAsset(
  metaCurrencyId: string,
  data: AssetsData,
): CryptoOrTokenCurrency | undefined {
  const asset = data.cryptoAssets[metaCurrencyId]
  if (!asset) return undefined
  const currencies = Object.values(asset.assetsIds).flatMap(
    id => data.cryptoOrTokenCurrencies[id] ?? [],
  )
  const sameTicker = currencies.filter(({ ticker }) => isSameText(ticker, asset.ticker))
  return (
    sameTicker.find(({ id }) => id === slugOf(metaCurrencyId)) ??
    sameTicker.find(({ type }) => type === 'CryptoCurrency') ??
    sameTicker[0] ??
    currencies[0]
  )
}

export function getFirstMetaCurrencyAsset(data: AssetsData): CryptoOrTokenCurrency | undefined {
  const [first] = data.currenciesOrder.metaCurrencyIds
  return first === undefined ? undefined : pickMetaCurrencyAsset(first, data)
}

export type TopAsset = {
  id: string
  name: string
  ticker: string
  /** Names the asset in the addresses of its page. */
  navigationId: string
  /** The currency that stands for it, for its icon. */
  talisoId: string
}

export function getTopAssets(data: AssetsData, limit: number): TopAsset[] {
  return data.currenciesOrder.metaCurrencyIds
    .flatMap(metaCurrencyId => {
      const asset = data.cryptoAssets[metaCurrencyId]
      if (!asset) return []
      const { id, name, ticker } = asset
      const talisoId =
        pickMetaCurrencyAsset(metaCurrencyId, data)?.id ?? Object.values(asset.assetsIds)[0] ?? ''
      return [{ id, name, ticker, navigationId: navigationIdOf(id), talisoId }]
    })
    .slice(0, limit)
}

/** `urn:crypto:meta-currency:usd_coin` becomes `usd-coin`; other ids stay as they are. */
export function navigationIdOf(metaCurrencyId: string): string {
  return metaCurrencyId.includes(':') ? slugOf(metaCurrencyId).replaceAll('_', '-') : metaCurrencyId
}

export function slugOf(metaCurrencyId: string): string {
  return metaCurrencyId.slice(metaCurrencyId.lastIndexOf(':') + 1)
}

function isSameText(a: string, b: string): boolean {
  return a.toLowerCase() === b.toLowerCase()
}
