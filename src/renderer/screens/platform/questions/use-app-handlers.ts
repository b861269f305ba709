import { useLayoutEffect, useMemo, useRef } from 'react'
import { deepLinkProtocols } from '#core/browser/allowed-url.ts'
import { getFeature } from '#core/feature-flags/feature-flags.ts'
import { useBridgeSyncDispatch } from '#core/sync/use-bridge-sync.ts'
import {
  kovaAppModalSelector,
  setKovaAppModal,
} from '#renderer/screens/platform/questions/app-requests.slice.ts'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'
import { useStakeNavigation } from '#renderer/shell/stake-programs/use-stake-navigation.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import { getMakerSites } from '#renderer/shell/websites/maker-sites.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { toKovaAppModalState } from '#wallet-api/custom/app-modal-handlers.ts'
import { deeplinkOpenHandler } from '#wallet-api/custom/deeplink-handler.ts'
import { featureFlagsHandler } from '#wallet-api/custom/feature-flags-handler.ts'
import { loggerHandlers } from '#wallet-api/custom/logger-handlers.ts'
import type { WalletApiRequestHandlers } from '#wallet-api/server/wallet-api-server.ts'
import { createPageModalHandlers } from '#wallet-api/trade-handlers/app-modal-of-page.ts'
import { createTradeHandlers } from '#wallet-api/trade-handlers/trade-handlers.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import { listChosenAccounts } from '../manifests/discover.slice.ts'
import { useFindManifest } from '../manifests/manifest-providers.tsx'
import { createTradeQuestions } from './trade-questions.ts'

/** What all embedded apps may ask beside the wallet API, and what the caller adds or does otherwise. */
export function useAppHandlers(
  manifest: KovaAppManifest,
  ownHandlers?: WalletApiRequestHandlers,
): WalletApiRequestHandlers {
  const { getState } = useAppStore()
  const tradeHandlers = useTradeHandlers(manifest)
  const modalHandlers = useKovaAppModalHandlers(manifest)
  return useMemo(
    () => ({
      ...loggerHandlers,
      ...featureFlagsHandler({ manifest, getFeature: id => getFeature(getState(), id) }),
      ...tradeHandlers,
      ...deeplinkHandlers,
      ...modalHandlers,
      ...ownHandlers,
    }),
    [manifest, getState, tradeHandlers, modalHandlers, ownHandlers],
  )
}

const deeplinkHandlers = deeplinkOpenHandler({
  hasUserClicked: () => navigator.userActivation.isActive,
  uiHooks: {
    'custom.deeplink.open': ({ url }) =>
      deepLinkProtocols.includes(new URL(url).protocol)
        ? getWindowBridge().deeplink.open(url)
        : // Apps put addresses and logins into their links.
          openURL(url, 'OpenURL', {}, { sensitive: true }),
  },
})

function useTradeHandlers(manifest: KovaAppManifest): WalletApiRequestHandlers {
  const store = useAppStore()
  const sync = useBridgeSyncDispatch()
  const findManifest = useFindManifest()
  const { navigateToStakeForAccount } = useStakeNavigation()
  // It is another function with each drawing, and handlers remember what is under way.
  const redirect = useRef(navigateToStakeForAccount)
  useLayoutEffect(() => {
    redirect.current = navigateToStakeForAccount
  })

  return useMemo(
    () =>
      createTradeHandlers({
        ...createTradeQuestions(store),
        manifest,
        findManifest,
        getAccounts: () => listChosenAccounts(store.getState(), manifest.id),
        getTrustedHosts: () =>
          Object.values(getMakerSites()).flatMap(site =>
            URL.canParse(site) ? new URL(site).hostname : [],
          ),
        syncAccounts: accountIds =>
          sync({ type: 'SYNC_SOME_ACCOUNTS', accountIds, priority: 10, reason: 'embedded-app' }),
        // The pages of an app are steps of the window's history, too, but not of this one.
        goBack: () => void window.navigation.back(),
        redirectToProvider: ({ account, parentAccount, source }) =>
          void redirect.current(account, parentAccount, {
            alwaysShowNoFunds: false,
            entryPoint: 'get-funds',
            ...(source && { source }),
          }),
      }),
    [store, manifest, findManifest, sync],
  )
}

function useKovaAppModalHandlers({ id }: KovaAppManifest): WalletApiRequestHandlers {
  const { dispatch, getState } = useAppStore()
  return useMemo(
    () =>
      createPageModalHandlers({
        open: modal => void dispatch(setKovaAppModal(toKovaAppModalState(modal, id))),
        close(requestId) {
          if (kovaAppModalSelector(getState())?.requestId === requestId) {
            dispatch(setKovaAppModal(null))
          }
        },
      }),
    [dispatch, getState, id],
  )
}
