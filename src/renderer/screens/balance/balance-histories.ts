import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { PortfolioRange } from '#core/portfolio/portfolio.ts'
import {
  useBalanceHistoryWithCountervalue,
  useCurrencyPortfolio,
  usePortfolio,
} from '#core/portfolio/use-portfolio.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import {
  counterValueCurrencySelector,
  timeRangeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { shownAccountsSelector } from '#renderer/shell/sync/use-portfolio-balance-sync.ts'

export function useAccountBalanceHistory(input: { account: AccountLike; range: PortfolioRange }) {
  const to = useAppSelector(counterValueCurrencySelector)
  return useBalanceHistoryWithCountervalue({ ...input, to })
}

/** Of everything that the user has not hidden, over the chosen range. */
export function usePortfolioBalanceHistory() {
  return usePortfolio({
    accounts: useAppSelector(shownAccountsSelector),
    range: useAppSelector(timeRangeSelector),
    to: useAppSelector(counterValueCurrencySelector),
    options: listedWithTokens,
  })
}
const listedWithTokens = { flattenSourceAccounts: false }

export function useCurrencyBalanceHistory(input: {
  currency: CryptoOrTokenCurrency
  range: PortfolioRange
}) {
  const accounts = useAppSelector(accountsSelector)
  const to = useAppSelector(counterValueCurrencySelector)
  return useCurrencyPortfolio({ ...input, accounts, to })
}

/** Their balance moves with each block, which no history of operations shows. */
export const TOKENS_WITHOUT_GRAPH = ['vechain/vip180/vtho']
