import { createSelector } from '@reduxjs/toolkit'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { useMarketDayChangesOf } from '#core/market/use-market.ts'
import type { MarketDayChanges } from '#core/portfolio/portfolio.ts'
import { flattenedAccountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

/** What the market says of the day, for all that the user holds. Every screen asks for the same. */
export function useMarketDayChanges(): MarketDayChanges | undefined {
  const counterCurrency = useAppSelector(counterValueCurrencySelector).ticker
  return useMarketDayChangesOf({ currencyIds: useAppSelector(heldIdsSelector), counterCurrency })
}

/** Coins stand before tokens, whose ids begin with that of their network. */
const heldIdsSelector = createSelector(
  [flattenedAccountsSelector],
  accounts => {
    const currencies = accounts.map(getAccountCurrency)
    const ids = (type: string) =>
      new Set(currencies.filter(currency => currency.type === type).map(({ id }) => id))
    return [...[...ids('CryptoCurrency')].sort(), ...[...ids('TokenCurrency')].sort()]
  },
  { memoizeOptions: { resultEqualityCheck: (a, b) => a.join() === b.join() } },
)
