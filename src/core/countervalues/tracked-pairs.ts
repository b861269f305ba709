import { flattenAccounts, getAccountCurrency } from '#core/accounts/account-parts.ts'
import type { Currency } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import type { Account } from '#core/model/account.ts'
import { type CurrencyPair, countervalueId, countervaluePairId } from './rates.ts'

/** A pair whose rates the wallet keeps up to date, from `startDate` on. */
export type TrackedPair = CurrencyPair & { startDate: Date }

/** Each currency once, from the first day on which an account held it. */
export function trackedPairsOf(accounts: Account[], to: Currency): TrackedPair[] {
  return flattenAccounts(accounts).map(account => ({
    from: getAccountCurrency(account),
    to,
    startDate: account.creationDate,
  }))
}

/** What the service cannot price is left out; of equal pairs, the longest history stays. */
export function joinTrackedPairs(pairs: TrackedPair[]): TrackedPair[] {
  const joined = new Map<string, TrackedPair>()
  for (const pair of pairs) {
    if (!hasPrice(pair.from) || countervalueId(pair.from) === countervalueId(pair.to)) continue
    const id = countervaluePairId(pair)
    const known = joined.get(id)
    if (!known || pair.startDate < known.startDate) joined.set(id, pair)
  }
  return [...joined.values()]
}

/** Limits that are set in US dollars are shown in the user's own currency. */
export function dollarPair(to: Currency): TrackedPair[] {
  const from = findFiatCurrency('USD')
  return from ? [{ from, to, startDate: new Date() }] : []
}

function hasPrice(currency: Currency): boolean {
  return currency.type !== 'CryptoCurrency' || !currency.isTestnetFor
}
