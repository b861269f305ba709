import { useMemo } from 'react'
import { useCountervaluesState } from '#core/countervalues/use-countervalues.tsx'
import type { AccountLike } from '#core/model/account.ts'
import { getHeldChange } from '#core/portfolio/portfolio.ts'
import type { ValueChange } from '#core/portfolio/value-change.ts'
import { useFrozenBalanceDuringSync } from '#core/sync/use-sync-refresh.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { usePortfolioBalanceSync } from '#renderer/shell/sync/use-portfolio-balance-sync.ts'
import { useMarketDayChanges } from './use-market-day-changes.ts'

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
  const valueChange = legacyRange ? portfolio.countervalueChange : heldChange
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

/** From the same figures as the changes of the single assets. */
function useHeldDayChange(accounts: readonly AccountLike[]): ValueChange {
  const to = useAppSelector(counterValueCurrencySelector)
  const state = useCountervaluesState()
  const marketDayChanges = useMarketDayChanges()
  return useMemo(
    () => getHeldChange({ accounts, range: 'day', state, to, marketDayChanges }),
    [accounts, state, to, marketDayChanges],
  )
}
