import { useEffectEvent } from 'react'
import { walletStateSelector } from '#core/wallet-state/wallet-state.ts'
import { appStoresSelector, keepAppStores } from '#renderer/shell/store/app-stores.slice.ts'
import { mevProtectionSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import { connectEmbeddedApp, type EmbeddedAppOptions } from '#wallet-api/connect-embedded-app.ts'
import { listChosenAccounts, rememberChosenAccounts } from '../manifests/discover.slice.ts'
import { useAppQuestions } from '../questions/use-app-questions.ts'

/** Connects an app with the accounts and the dialogs of the wallet. */
export function useAppConnection() {
  const store = useAppStore()
  const uiHooks = useAppQuestions()
  return useEffectEvent(
    (
      frame: HTMLIFrameElement,
      options: Pick<
        EmbeddedAppOptions,
        'manifest' | 'customHandlers' | 'silenced' | 'isWanted' | 'dapp'
      >,
    ) =>
      connectEmbeddedApp(frame, {
        ...options,
        getAccounts: () => listChosenAccounts(store.getState(), options.manifest.id),
        rememberChosen: account =>
          store.dispatch(rememberChosenAccounts(options.manifest.id, [account])),
        getWalletState: () => walletStateSelector(store.getState()),
        dispatch: store.dispatch,
        storage: {
          getStores: () => appStoresSelector(store.getState()),
          keepStores: changed => void store.dispatch(keepAppStores(changed)),
        },
        uiHooks,
        mevProtected: mevProtectionSelector(store.getState()),
      }),
  )
}
