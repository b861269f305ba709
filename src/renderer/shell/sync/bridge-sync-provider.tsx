import type { ReactNode } from 'react'
import { track } from '#core/analytics/track.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { BridgeSync, type BridgeSyncProps } from '#core/sync/bridge-sync.tsx'
import { syncedAccountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { updateAccountWithUpdater } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { blacklistedTokenIdsSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { hydrateCurrency, prepareCurrency } from './bridge-cache.ts'

type Props = Pick<BridgeSyncProps, 'onSendingSettled'> & { children?: ReactNode }

/** Keeps the store's accounts in step with their chains. */
export function BridgeSyncProvider({ onSendingSettled, children }: Props) {
  const dispatch = useAppDispatch()
  return (
    <BridgeSync
      accounts={useAppSelector(syncedAccountsSelector)}
      blacklistedTokenIds={useAppSelector(blacklistedTokenIdsSelector)}
      onSendingSettled={onSendingSettled}
      updateAccountWithUpdater={(...update) => dispatch(updateAccountWithUpdater(...update))}
      prepareCurrency={prepareCurrency}
      hydrateCurrency={hydrateCurrency}
      trackAnalytics={(event, properties, mandatory = false) => {
        track(event, properties, { mandatory })
      }}
      onSyncError={error => {
        appLogger.critical(error)
        return error
      }}
    >
      {children}
    </BridgeSync>
  )
}
