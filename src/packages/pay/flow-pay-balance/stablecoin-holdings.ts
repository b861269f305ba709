import { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoOrTokenCurrency, Unit } from '#core/currencies/currency.ts'
import { indexStablecoins, type Stablecoin } from '#core/market/stablecoins.ts'
import type { DistributionItem } from '#core/portfolio/distribution.ts'

/** One stablecoin on all networks on which the user holds it. */
export type StablecoinHolding = Pick<Stablecoin, 'id' | 'name' | 'ticker'> & {
  /** The most valuable first. */
  currencies: CryptoOrTokenCurrency[]
  /** In the smallest part of `unit`. */
  amount: BigNumber
  unit: Unit
  /** In the smallest unit of the user's money. */
  value: number
  /** `value` is not all. */
  lacksPrice: boolean
}

type HeldCurrency = Pick<DistributionItem, 'currency' | 'amount' | 'countervalue'>

/** What is among the user's currencies, in their order. */
export function listStablecoinHoldings(
  held: readonly HeldCurrency[],
  stablecoins: readonly Stablecoin[],
): StablecoinHolding[] {
  const find = indexStablecoins(stablecoins)
  const holdings = new Map<string, StablecoinHolding>()
  for (const { currency, amount, countervalue } of held) {
    const stablecoin = find(currency)
    if (!stablecoin || amount === 0) continue
    const { id, name, ticker } = stablecoin
    const known = holdings.get(id)
    const unit = known?.unit ?? currency.units[0]
    // A token may have other decimals on each of its networks.
    const added = new BigNumber(amount).shiftedBy(unit.magnitude - currency.units[0].magnitude)
    holdings.set(id, {
      ...{ id, name, ticker, unit },
      currencies: [...(known?.currencies ?? []), currency],
      amount: added.plus(known?.amount ?? 0),
      value: (known?.value ?? 0) + (countervalue ?? 0),
      lacksPrice: known?.lacksPrice || countervalue === undefined,
    })
  }
  return [...holdings.values()]
}

/** The filter that shows all of them together. */
export const ALL_STABLECOINS = 'all'

/** Of the coins that the filter lets through. One that the user no longer holds lets all through. */
export function sumUpHoldings(holdings: readonly StablecoinHolding[], filter: string) {
  const chosen = holdings.find(({ id }) => id === filter)
  const counted = chosen ? [chosen] : holdings
  const unpriced = counted.filter(({ lacksPrice }) => lacksPrice)
  const value = counted.reduce((sum, holding) => sum + holding.value, 0)
  return {
    chosen,
    value,
    /** Their coins are missing in the sum, at least in part. */
    unpriced: unpriced.map(({ ticker }) => ticker),
    isPriced: value > 0 || unpriced.length === 0,
  }
}
