import { type CryptoOrTokenCurrency, isTokenCurrency } from '#core/currencies/currency.ts'
import type { AssetsData } from '#core/market/assets-data.ts'

export type InterestRates = AssetsData['interestRates']
export type InterestRate = InterestRates[string]

/** A coin earns what the first of its network's tokens among `currencies` earns, if there is one. */
export function getInterestRate(
  currency: CryptoOrTokenCurrency,
  rates: InterestRates = {},
  currencies: readonly CryptoOrTokenCurrency[] = [],
): { interestRate: InterestRate | undefined; interestRatePercentageRounded: number } {
  const token = isTokenCurrency(currency)
    ? currency
    : currencies.find(one => isTokenCurrency(one) && one.parentCurrencyId === currency.id)
  const interestRate = rates[(token ?? currency).id]
  return {
    interestRate,
    interestRatePercentageRounded: interestRate ? Math.round(interestRate.value * 10_000) / 100 : 0,
  }
}
