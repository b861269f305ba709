import { useMemo } from 'react'
import { useNavigate } from 'react-router'
import { useCountervaluesState } from '#core/countervalues/use-countervalues.tsx'
import { useWallet40Flags } from '#core/feature-flags/use-feature.tsx'
import { computeBalanceChange } from '#core/portfolio/portfolio.ts'
import { usePortfolioBalanceSummary } from '#renderer/screens/balance/use-portfolio-balance-summary.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { timeRangeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

export type AnalyticsPageModel = ReturnType<typeof useAnalyticsPage>

export function useAnalyticsPage() {
  const navigate = useNavigate()
  const { shouldDisplayAssetSection } = useWallet40Flags('desktop')
  const accounts = useAppSelector(accountsSelector)
  const selectedTimeRange = useAppSelector(timeRangeSelector)
  const cvState = useCountervaluesState()
  const summary = usePortfolioBalanceSummary({ legacyRange: true })
  const { portfolio, counterValue, balanceInfo, isLoading, isAwaited } = summary
  const { totalBalance, valueChange: countervalueChange } = balanceInfo
  const valueChange = useMemo(
    () =>
      computeBalanceChange({
        selectedTimeRange,
        accounts,
        currentBalance: totalBalance,
        portfolio: { countervalueChange },
        cvState,
        counterValue,
      }),
    [selectedTimeRange, accounts, totalBalance, countervalueChange, cvState, counterValue],
  )
  return {
    navigateToDashboard: () => void navigate('/'),
    counterValue,
    selectedTimeRange,
    portfolio,
    balanceInfo: useMemo(() => ({ ...balanceInfo, valueChange }), [balanceInfo, valueChange]),
    isLoading,
    isAwaited,
    shouldDisplayAssetSection,
    shouldDisplayPnl: accounts.length > 0,
  }
}
