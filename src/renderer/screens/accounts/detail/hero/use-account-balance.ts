import { useMemo } from 'react'
import type { Account } from '#core/model/account.ts'
import { usePortfolio } from '#core/portfolio/use-portfolio.ts'
import { useAccountBalanceHistory } from '#renderer/screens/balance/balance-histories.ts'
import { useHeldDayChange } from '#renderer/screens/balance/price/use-held-day-change.ts'
import {
  blacklistedTokenIdsSelector,
  counterValueCurrencySelector,
  timeRangeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { listShownHoldings } from '../../account-value.ts'

const listedWithTokens = { flattenSourceAccounts: false }

/** What all that the account holds was worth over the chosen range; without prices, its own coins. */
export function useAccountBalance(account: Account) {
  const range = useAppSelector(timeRangeSelector)
  const to = useAppSelector(counterValueCurrencySelector)
  const hiddenTokenIds = useAppSelector(blacklistedTokenIdsSelector)
  const coinUnit = useAccountUnit(account)
  const accounts = useMemo(
    () => listShownHoldings(account, hiddenTokenIds),
    [account, hiddenTokenIds],
  )
  const worth = usePortfolio({ accounts, range, to, options: listedWithTokens })
  const dayChange = useHeldDayChange(accounts)
  const coins = useAccountBalanceHistory({ account, range })
  if (!worth.balanceAvailable)
    return { unit: coinUnit, points: coins.history, change: coins.cryptoChange }
  const change = range === 'day' ? dayChange : worth.countervalueChange
  return { unit: to.units[0], points: worth.balanceHistory, change }
}
