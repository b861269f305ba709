import {
  type SyncPhase,
  useRefreshButtonPhase,
  useSyncOutcomeState,
} from '#core/sync/use-sync-refresh.ts'
import {
  accountsWithUpToDateSelector,
  hasAccountsSelector,
} from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { lastUserSyncClickTimestampSelector } from '#renderer/shell/sync/sync-refresh.slice.ts'
import { useBridgeAccountsStatus } from '#renderer/shell/sync/use-bridge-accounts-status.ts'
import {
  useFirstSyncRecord,
  useIsOutdatedAgain,
} from '#renderer/shell/sync/use-portfolio-balance-sync.ts'
import { useSyncStatus } from '#renderer/shell/sync/use-sync-status.ts'

/** How the sync of all accounts stands. */
export function useAccountsSyncPhase(): SyncPhase {
  const hasAccounts = useAppSelector(hasAccountsSelector)
  const lastClick = useAppSelector(lastUserSyncClickTimestampSelector)
  const { stablePending, hasCvOrBridgeError, hasWalletSyncError } = useSyncStatus()
  const { areAllAccountsUpToDate } = useBridgeAccountsStatus(
    useAppSelector(accountsWithUpToDateSelector),
  )
  const hasSyncedOnce = useFirstSyncRecord(stablePending, areAllAccountsUpToDate)
  const isRefreshing = useRefreshButtonPhase(stablePending, lastClick)
  const isOutdated = useIsOutdatedAgain(hasAccounts, areAllAccountsUpToDate)

  return useSyncOutcomeState(
    (hasAccounts && !hasSyncedOnce) || isRefreshing,
    stablePending,
    hasCvOrBridgeError || hasWalletSyncError || isOutdated,
  )
}
