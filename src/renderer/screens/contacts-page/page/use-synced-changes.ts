import { useEffect, useEffectEvent, useState } from 'react'
import {
  CONTACTS_ANALYTICS,
  trackContactsPage,
  trackSyncGateActivated,
  trackSyncGateDismissed,
} from '#packages/features/flow-contacts-list/contacts-analytics.ts'
import {
  shouldShowSyncIntroduction,
  useContactsMutationGate,
  type WalletSyncStatus,
} from '#packages/features/flow-contacts-list/sync-gate.ts'
import { useContactsAnalytics } from '#renderer/screens/contacts/analytics/use-contacts-analytics.ts'
import { useWalletSyncDrawer } from '#renderer/screens/wallet-sync/flows/use-wallet-sync-drawer.ts'
import { walletSyncUISelector } from '#renderer/screens/wallet-sync/flows/wallet-sync-ui.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

const { flow, pageName, source } = CONTACTS_ANALYTICS

/** Lets the user change contacts, once they have turned wallet sync on. */
export function useSyncedChanges(
  talisoSyncStatus: WalletSyncStatus,
  isFeatureIntroductionRequested: boolean,
) {
  const gate = useContactsMutationGate<() => void>()
  const [isAsked, setAsked] = useState(false)
  const analytics = useContactsAnalytics()
  const { openDrawer } = useWalletSyncDrawer(true)
  const isDrawerOpen = useAppSelector(walletSyncUISelector).isDrawerVisible

  const goOn = useEffectEvent(() => gate.consumePendingIntent(talisoSyncStatus)?.())
  useEffect(() => {
    // Its last page says that the sync is on.
    if (talisoSyncStatus === 'ready' && !isDrawerOpen) goOn()
  }, [talisoSyncStatus, isDrawerOpen])

  return {
    request(change: () => void) {
      const { status } = gate.requestMutation(change, talisoSyncStatus)
      if (status === 'allowed') return change()
      if (status === 'checking') return
      setAsked(true)
      trackContactsPage(analytics, pageName.ACTIVATE_TALISO_SYNC, source.TALISO_SYNC_GATE)
    },
    talisoSyncIntroduction: {
      isOpen: shouldShowSyncIntroduction({
        isFeatureIntroductionRequested,
        isTalisoSyncIntroductionRequested: isAsked,
        talisoSyncStatus,
      }),
      onActivate() {
        trackSyncGateActivated(analytics)
        setAsked(false)
        openDrawer({ analyticsFlow: flow.CONTACTS })
      },
      onDismiss() {
        trackSyncGateDismissed(analytics)
        setAsked(false)
        gate.dismissPendingIntent()
      },
    },
  }
}
