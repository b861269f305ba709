import { BigNumber } from '#core/amounts/big-number.ts'
import { isCurrencyEnabled } from '#core/coin-modules/supported-currencies.ts'
import type { CurrencyConfig } from '#core/config/currency-config.ts'
import { KovaConfig } from '#core/config/kova-config.ts'
import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { type CryptoOrTokenCurrency, isTokenCurrency } from '#core/currencies/currency.ts'
import { isCurrencyAmong } from '#core/currencies/currency-patterns.ts'
import type { AssetsData } from '#core/market/assets-data.ts'
import { pickMetaCurrencyAsset } from '#core/market/meta-assets.ts'
import type { Holdings } from '../rows/use-holdings.ts'

/** An asset as people know it, on the networks on which it can be chosen here. */
export type OfferedAsset = {
  id: string
  name: string
  ticker: string
  /** Stands for the asset. */
  currency: CryptoOrTokenCurrency
  /** One for each network that the user can choose. */
  currencies: CryptoOrTokenCurrency[]
  /** In the smallest unit of `currency`. */
  balance: BigNumber
  /** In the smallest unit of the user's money; undefined without a price. */
  fiatValue: number | undefined
}

/** Whatever is missing restricts nothing. */
export type Offer = {
  /** Ids and patterns. */
  currencyIds?: string[]
  networkIds?: string[]
  /** Networks on which the user holds nothing are then no question. */
  isToSend?: boolean
}

/** What the user holds comes first, the most valuable at the top; the rest as the service orders it. */
export function listOfferedAssets(
  data: AssetsData,
  offer: Offer,
  holdings: Holdings,
): OfferedAsset[] {
  return [...new Set(data.currenciesOrder.metaCurrencyIds)]
    .flatMap(id => describeAsset(id, data, offer, holdings) ?? [])
    .sort((a, b) => (b.fiatValue ?? 0) - (a.fiatValue ?? 0))
}

function describeAsset(
  id: string,
  data: AssetsData,
  offer: Offer,
  holdings: Holdings,
): OfferedAsset | undefined {
  const asset = data.cryptoAssets[id]
  if (!asset) return undefined
  const { name, ticker, assetsIds } = asset
  const main = pickMetaCurrencyAsset(id, data)
  const currencies = Object.values(assetsIds)
    .flatMap(currencyId => data.cryptoOrTokenCurrencies[currencyId] ?? [])
    .filter(currency => isOffered(currency, offer))
    .filter(currency => !hasMoved(currency) || holdings.get(currency.id)?.amount)
    .sort((a, b) => Number(b === main) - Number(a === main))
  const [currency] = currencies
  if (!currency) return undefined
  const held = offer.isToSend ? currencies.filter(({ id }) => holdings.get(id)?.amount) : []
  return {
    id,
    name,
    ticker,
    currency,
    currencies: held.length > 0 ? held : currencies,
    ...addUp(currencies, currency, holdings),
  }
}

function isOffered(currency: CryptoOrTokenCurrency, { currencyIds, networkIds }: Offer): boolean {
  const networkId = getNetworkId(currency)
  const network = findCryptoCurrencyById(networkId)
  return (
    network !== undefined &&
    isCurrencyEnabled(network) &&
    !(isTokenCurrency(currency) && currency.delisted) &&
    (!currencyIds || isCurrencyAmong(currencyIds, currency.id)) &&
    (networkIds?.includes(networkId) ?? true)
  )
}

/** Who still has something there must be able to send it. */
function hasMoved(currency: CryptoOrTokenCurrency): boolean {
  // Not all currencies have a configuration, and a deployment's own may be a part of one.
  const key = `config_currency_${getNetworkId(currency)}`
  return KovaConfig.getValueByKey<Partial<CurrencyConfig>>(key)?.status?.type === 'migration'
}

/** A token may have other decimals on each of its networks. */
function addUp(
  currencies: CryptoOrTokenCurrency[],
  main: CryptoOrTokenCurrency,
  holdings: Holdings,
): Pick<OfferedAsset, 'balance' | 'fiatValue'> {
  const held = currencies.flatMap(currency => {
    const holding = holdings.get(currency.id)
    return holding ? { ...holding, magnitude: getMagnitude(currency) } : []
  })
  const values = held.flatMap(({ countervalue }) => countervalue ?? [])
  return {
    balance: BigNumber.sum(
      0,
      ...held.map(({ amount, magnitude }) =>
        new BigNumber(amount).shiftedBy(getMagnitude(main) - magnitude),
      ),
    ),
    fiatValue: values.length > 0 ? values.reduce((sum, value) => sum + value) : undefined,
  }
}

const getMagnitude = ({ units }: CryptoOrTokenCurrency) => units[0]?.magnitude ?? 0

export function getNetworkId(currency: CryptoOrTokenCurrency): string {
  return isTokenCurrency(currency) ? currency.parentCurrencyId : currency.id
}
