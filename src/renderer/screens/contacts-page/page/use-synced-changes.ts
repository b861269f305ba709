import { useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import {
  CONTACTS_ANALYTICS,
  trackContactsPage,
  trackSyncGateActivated,
  trackSyncGateDismissed,
} from '#packages/contacts/flow-contacts-list/contacts-analytics.ts'
import {
  shouldShowSyncIntroduction,
  useContactsMutationGate,
  type WalletSyncStatus,
} from '#packages/contacts/flow-contacts-list/sync-gate.ts'
import { useContactsAnalytics } from '#renderer/screens/contact-pieces/analytics/use-contacts-analytics.ts'
import { useWalletSyncDrawer } from '#renderer/screens/wallet-sync/flows/use-wallet-sync-drawer.ts'
import { walletSyncUISelector } from '#renderer/screens/wallet-sync/flows/wallet-sync-ui.slice.ts'
import { useTrustchainStatus } from '#renderer/screens/wallet-sync/service/use-wallet-sync-instances.ts'
import { useToasts } from '#renderer/shell/notices/toasts/toast-provider.tsx'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

const { flow, pageName, source } = CONTACTS_ANALYTICS
const SILENCE_TOAST = 'contacts-sync-silence'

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
  const { trustchain, askAgain } = useTrustchainStatus()
  const { t } = useTranslation()
  const { pushToast, dismissToast } = useToasts()

  const goOn = useEffectEvent(() => {
    dismissToast(SILENCE_TOAST)
    gate.consumePendingIntent(talisoSyncStatus)?.()
  })
  useEffect(() => {
    // Its last page says that the sync is on.
    if (talisoSyncStatus === 'ready' && !isDrawerOpen) goOn()
  }, [talisoSyncStatus, isDrawerOpen])

  async function changeOnceReachable(change: () => void) {
    if (await askAgain()) return change()
    dismissToast(SILENCE_TOAST)
    pushToast({
      id: SILENCE_TOAST,
      icon: 'warning',
      title: t('walletSync.manage.status.unavailable'),
      text: t('contacts.syncUnavailable'),
    })
  }

  return {
    request(change: () => void) {
      const { status } = gate.requestMutation(change, talisoSyncStatus)
      if (status === 'allowed') return change()
      if (trustchain) return void changeOnceReachable(change)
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
