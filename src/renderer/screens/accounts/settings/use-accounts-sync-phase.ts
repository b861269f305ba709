import {
  type SyncPhase,
  useRefreshButtonPhase,
  useSyncOutcomeState,
} from '#core/sync/use-sync-refresh.ts'
import {
  useFirstSyncRecord,
  useIsOutdatedAgain,
} from '../../../shell/hooks/balance-sync/use-portfolio-balance-sync.ts'
import { useSyncStatus } from '../../../shell/hooks/balance-sync/use-sync-status.ts'
import { useBridgeAccountsStatus } from '../../../shell/layout/use-bridge-accounts-status.ts'
import {
  accountsWithUpToDateSelector,
  hasAccountsSelector,
} from '../../../shell/store/accounts/account-selectors.ts'
import { lastUserSyncClickTimestampSelector } from '../../../shell/store/slices/sync-refresh.slice.ts'
import { useAppSelector } from '../../../shell/store/use-store.ts'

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
