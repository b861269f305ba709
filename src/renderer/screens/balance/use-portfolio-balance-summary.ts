import { useMemo } from 'react'
import { useFrozenBalanceDuringSync } from '#core/sync/use-sync-refresh.ts'
import { timeRangeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { usePortfolioBalanceSync } from '#renderer/shell/sync/use-portfolio-balance-sync.ts'
import { useHeldDayChange } from './price/use-held-day-change.ts'

/** The whole balance and its change over the day, or with `legacyRange` over the chosen range. */
export function usePortfolioBalanceSummary({ legacyRange = false } = {}) {
  const sync = usePortfolioBalanceSync({ legacyRange })
  const { portfolio, counterValue, isColdStart, isCvPending, syncPhase } = sync
  const { displayedBalance, balanceAvailable, isLoading } = useFrozenBalanceDuringSync({
    rawBalanceAvailable: portfolio.balanceAvailable,
    syncPhase,
    latestBalance: portfolio.balanceHistory.at(-1)?.value ?? 0,
    shouldFreezeOnSync: true,
    cvPending: isCvPending,
  })
  const heldChange = useHeldDayChange(portfolio.availableAccounts)
  const isOverDay = useAppSelector(timeRangeSelector) === 'day' || !legacyRange
  const valueChange = isOverDay ? heldChange : portfolio.countervalueChange
  const balanceInfo = useMemo(
    () => ({ totalBalance: displayedBalance, isAvailable: balanceAvailable, valueChange }),
    [displayedBalance, balanceAvailable, valueChange],
  )
  return {
    portfolio,
    counterValue,
    displayedBalance,
    balanceAvailable,
    isLoading,
    /** There is no balance yet; otherwise a missing one stays away. */
    isAwaited: !balanceAvailable && syncPhase === 'syncing',
    isColdStart,
    isCvPending,
    syncPhase,
    listOfErrorAccountNames: sync.listOfErrorAccountNames,
    handleSync: sync.handleSync,
    valueChange,
    balanceInfo,
  }
}
