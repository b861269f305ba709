import { BigNumber } from '#core/amounts/big-number.ts'
import { type CountervaluesState, calculateAmount, magnitudeOf } from '#core/countervalues/rates.ts'
import {
  type CryptoOrTokenCurrency,
  type Currency,
  isTokenCurrency,
} from '#core/currencies/currency.ts'
import type { AssetsData } from '#core/market/assets-data.ts'
import { pickMetaCurrencyAsset, slugOf } from '#core/market/meta-assets.ts'
import type { AccountLike } from '#core/model/account.ts'
import { groupByCurrency } from './portfolio.ts'

export type DistributionItem = {
  currency: CryptoOrTokenCurrency
  /** In the smallest unit of `currency`. */
  amount: number
  /** The share of everything, from 0 to 1. */
  distribution: number
  countervalue?: number
  accounts: AccountLike[]
  marketId?: string
  slug?: string
  metaCurrencyId?: string
}

export type Distribution = {
  /** The largest countervalue first. */
  list: DistributionItem[]
  /** How many items lists show before the user asks for more. */
  showFirst: number
  /** False while nothing has a countervalue. */
  isAvailable: boolean
  sum: number
}

const SHOWN_FIRST = 6

type Asset = Pick<DistributionItem, 'currency' | 'marketId' | 'slug' | 'metaCurrencyId'>

/** With `assets`, the currencies of one asset make one item. */
export function getDistribution(
  accounts: readonly AccountLike[],
  state: CountervaluesState,
  to: Currency,
  assets?: AssetsData,
): Distribution {
  const assetOf = assets ? indexAssets(assets) : () => undefined
  const items = new Map<string, DistributionItem>()
  for (const { currency, accounts: holders } of groupByCurrency(accounts)) {
    const asset = assetOf(currency) ?? { currency }
    const id = asset.metaCurrencyId ?? currency.id
    const item = items.get(id) ?? { ...asset, amount: 0, distribution: 0, accounts: [] }
    items.set(id, addHolders(item, currency, holders, state, to))
  }
  const list = [...items.values()]
  const sum = list.reduce((total, { countervalue = 0 }) => total + countervalue, 0)
  const shares = list
    .map(item => ({ ...item, distribution: sum ? (item.countervalue ?? 0) / sum : 0 }))
    .sort((a, b) => b.distribution - a.distribution)
  return {
    list: shares,
    showFirst: SHOWN_FIRST,
    isAvailable: list.some(({ countervalue }) => countervalue !== undefined),
    sum,
  }
}

function addHolders(
  item: DistributionItem,
  currency: CryptoOrTokenCurrency,
  holders: AccountLike[],
  state: CountervaluesState,
  to: Currency,
): DistributionItem {
  const balance = BigNumber.sum(0, ...holders.map(account => account.balance))
  const value = calculateAmount(state, { from: currency, to }, balance)?.toNumber()
  return {
    ...item,
    amount:
      item.amount +
      balance.shiftedBy(magnitudeOf(item.currency) - magnitudeOf(currency)).toNumber(),
    countervalue: value === undefined ? item.countervalue : (item.countervalue ?? 0) + value,
    accounts: [...item.accounts, ...holders],
  }
}

/** By any of its currencies, the asset that the service counts it to. */
function indexAssets(data: AssetsData): (currency: CryptoOrTokenCurrency) => Asset | undefined {
  const metaCurrencyIds = new Map(
    Object.values(data.cryptoAssets).flatMap(({ id, assetsIds }) =>
      Object.values(assetsIds).map(currencyId => [currencyId, id] as const),
    ),
  )
  return currency => {
    const metaCurrencyId = metaCurrencyIds.get(currency.id)
    if (!metaCurrencyId) return undefined
    const main = pickMetaCurrencyAsset(metaCurrencyId, data) ?? currency
    // A chain may have a token for its coin: dollars on Ethereum are not "Arc" for that.
    const isNamedAfterChain =
      isTokenCurrency(currency) && !isTokenCurrency(main) && main.id !== slugOf(metaCurrencyId)
    return {
      currency: isNamedAfterChain ? currency : main,
      marketId: data.markets[metaCurrencyId]?.id,
      slug: slugOf(metaCurrencyId),
      metaCurrencyId,
    }
  }
}
