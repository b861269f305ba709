import { createSelector } from '@reduxjs/toolkit'
import { useEffect, useRef, useState } from 'react'
import { filterBlacklistedTokenAccounts } from '#core/accounts/account-order.ts'
import { track } from '#core/analytics/track.ts'
import { useThrottledPortfolio } from '#core/portfolio/use-portfolio.ts'
import { useRefreshButtonPhase, useSyncOutcomeState } from '#core/sync/use-sync-refresh.ts'
import {
  accountsSelector,
  accountsWithUpToDateSelector,
  flattenedAccountsSelector,
  hasAccountsSelector,
} from '#renderer/shell/store/accounts/account-selectors.ts'
import {
  blacklistedTokenIdsSelector,
  counterValueCurrencySelector,
  timeRangeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import {
  hasCompletedInitialSyncSelector,
  lastUserSyncClickTimestampSelector,
  setHasCompletedInitialSync,
  setLastUserSyncClickTimestamp,
} from './sync-refresh.slice.ts'
import { useBridgeAccountsStatus } from './use-bridge-accounts-status.ts'
import { useSyncStatus } from './use-sync-status.ts'

/** The user's whole balance, and how far it can be trusted at the moment. */
export function usePortfolioBalanceSync({ legacyRange = false } = {}) {
  const dispatch = useAppDispatch()
  const hasAccounts = useAppSelector(hasAccountsSelector)
  const counterValue = useAppSelector(counterValueCurrencySelector)
  const status = useSyncStatus()
  const { stablePending, cvPending, triggerRefresh } = status
  const portfolio = useShownPortfolio(legacyRange, stablePending)
  const { balanceAvailable } = portfolio

  const accountsStatus = useBridgeAccountsStatus(useAppSelector(accountsWithUpToDateSelector))
  const areUpToDate = hasAccounts && accountsStatus.areAllAccountsUpToDate

  const isColdStart = hasAccounts && !balanceAvailable
  const hasSyncedOnce = useFirstSyncRecord(stablePending, balanceAvailable || areUpToDate)
  const lastClick = useAppSelector(lastUserSyncClickTimestampSelector)
  const isRefreshing = useRefreshButtonPhase(stablePending, lastClick)
  // Once the sync has ended there is nothing to wait for: some assets have no price.
  const isWaitingForPrices = isColdStart && stablePending
  const isBalanceLoading = isWaitingForPrices || (hasAccounts && !hasSyncedOnce) || isRefreshing

  const isOutdated = useIsOutdatedAgain(hasAccounts, accountsStatus.areAllAccountsUpToDate)
  const hasError = status.hasCvOrBridgeError || status.hasWalletSyncError || isOutdated
  const syncPhase = useSyncOutcomeState(isBalanceLoading, stablePending, hasError)

  function handleSync() {
    // First the click: what the button shows lasts from here to the end of the next sync.
    dispatch(setLastUserSyncClickTimestamp(Date.now()))
    triggerRefresh()
    void track('SyncRefreshClick', { triggeredAfterSyncError: syncPhase === 'failed' })
  }

  return {
    portfolio,
    counterValue,
    balanceAvailable,
    syncPhase,
    isBalanceLoading,
    isColdStart,
    isCvPending: syncPhase === 'syncing' && cvPending,
    ...accountsStatus,
    hasAccounts,
    handleSync,
  }
}

/** Flat also while no token is hidden: accounts reach the portfolio later than its options. */
export const shownAccountsSelector = createSelector(
  [accountsSelector, flattenedAccountsSelector, blacklistedTokenIdsSelector],
  (accounts, flattened, hiddenIds) =>
    hiddenIds.length > 0 ? filterBlacklistedTokenAccounts(accounts, hiddenIds) : flattened,
)
const listedWithTokens = { flattenSourceAccounts: false }
/** Once a sync has ended, the balance must soon be the sum of what stands below it. */
const SETTLED_DELAY = 300

function useShownPortfolio(legacyRange: boolean, isSyncing: boolean) {
  const selectedRange = useAppSelector(timeRangeSelector)
  return useThrottledPortfolio({
    accounts: useAppSelector(shownAccountsSelector),
    to: useAppSelector(counterValueCurrencySelector),
    range: legacyRange ? selectedRange : 'day',
    options: listedWithTokens,
    ...(!isSyncing && { stableThrottleDelay: SETTLED_DELAY }),
  })
}

/**
 * Whether a sync has been completed since the start of the application, or none is needed: accounts that
 * are up to date may wait long for their next one.
 */
export function useFirstSyncRecord(stablePending: boolean, isNoneNeeded: boolean): boolean {
  const dispatch = useAppDispatch()
  const isRecorded = useAppSelector(hasCompletedInitialSyncSelector)
  const wasPending = useRef(stablePending)
  useEffect(() => {
    const hasEnded = wasPending.current && !stablePending
    wasPending.current = stablePending
    if (isRecorded || stablePending) return
    if (hasEnded || isNoneNeeded) dispatch(setHasCompletedInitialSync(true))
  }, [dispatch, isRecorded, stablePending, isNoneNeeded])
  return isRecorded
}

/** At the start, accounts are outdated; once they were all up to date, that is a failure. */
export function useIsOutdatedAgain(hasAccounts: boolean, areAllUpToDate: boolean): boolean {
  const [wereUpToDate, setWereUpToDate] = useState(false)
  if (hasAccounts && areAllUpToDate && !wereUpToDate) setWereUpToDate(true)
  return wereUpToDate && !areAllUpToDate
}
