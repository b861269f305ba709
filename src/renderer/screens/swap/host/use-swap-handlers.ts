import { useMemo } from 'react'
import { track } from '#core/analytics/track.ts'
import { swapEventProperties } from '#design/older/banners/swap-route.ts'
import { listChosenAccounts } from '#renderer/screens/platform/manifests/discover.slice.ts'
import { describeAsker } from '#renderer/screens/platform/questions/open-for-app.ts'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import { translate } from '#renderer/shell/i18n/translations.ts'
import { updateAccountWithUpdater } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import type { WalletApiRequestHandlers } from '#wallet-api/server/wallet-api-server.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import { SwapNetworkFeesDrawer } from '../fees/swap-network-fees-drawer.tsx'
import type { CheckedPayment } from './fee-estimate.ts'
import { createSwapHandlers, FeesKept, type SwapHost } from './swap-handlers.ts'

/** For the player of a page that swaps. */
export function useSwapHandlers(manifest: KovaAppManifest): WalletApiRequestHandlers {
  const { getState, dispatch } = useAppStore()
  return useMemo(
    () =>
      createSwapHandlers({
        manifest,
        editFees,
        getAccounts: () => listChosenAccounts(getState(), manifest.id),
        updateAccount: (accountId, update) =>
          void dispatch(updateAccountWithUpdater(accountId, update)),
      }),
    [manifest, getState, dispatch],
  )
}

const editFees: SwapHost['editFees'] = question => {
  const { account, parentAccount, transaction, manifest, signal, swapVersion } = question
  let isOpen = true

  function close(edited?: CheckedPayment) {
    if (!isOpen) return
    isOpen = false
    signal.removeEventListener('abort', leave)
    void track('button_clicked2', {
      ...swapEventProperties,
      swapVersion,
      page: 'quoteSwap',
      button: edited ? 'continueNetworkFees' : 'closeNetworkFees',
      value: (edited ?? question).transaction.feesStrategy ?? 'custom',
    })
    if (edited) question.onSuccess(edited)
    else question.onError(new FeesKept())
  }
  function leave() {
    if (isOpen) setDrawer()
    close()
  }

  signal.addEventListener('abort', leave)
  setDrawer(
    SwapNetworkFeesDrawer,
    {
      account,
      parentAccount,
      transaction,
      disableSlowStrategy: true,
      asker: describeAsker(manifest),
      onContinue(edited: CheckedPayment) {
        close(edited)
        setDrawer()
      },
      onLeave: leave,
      // Something else may have taken its place.
      onGone: close,
    },
    {
      title: translate('swap2.form.details.label.fees'),
      forceDisableFocusTrap: true,
      onRequestClose: leave,
    },
  )
}
