import {
  type ComponentType,
  type CSSProperties,
  type Ref,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
} from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AppInputs } from '#wallet-api/manifests/app-url.ts'
import { useLocalKovaAppManifest } from '#wallet-api/manifests/local-manifests.tsx'
import type { WalletApiRequestHandlers } from '#wallet-api/server/wallet-api-server.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import type { WebviewState } from '#wallet-api/types/webview-state.ts'
import { NoAccountsState } from '../dapp/no-accounts-state.tsx'
import { useDappAccount } from '../dapp/use-dapp-account.ts'
import { useHandedAccount } from '../dapp/use-handed-account.ts'
import { AppEndPanel } from './app-end-panel.tsx'
import { IssuerPage, isIssuerPage } from './issuer-page.tsx'
import { LongLoad } from './long-load.tsx'
import { useAppFrame } from './use-app-frame.ts'
import type { WebviewApi } from './webview-api.ts'
import { WebviewLoader } from './webview-loader.tsx'

export type WebviewLoaderProps = { manifest: KovaAppManifest; isLoading: boolean }

export type EmbeddedAppWebviewProps = {
  /** Another one opens another app. */
  manifest: KovaAppManifest
  /**
   * For the query of the app's address, as it opens: later ones change nothing, unless the component
   * gets another `key`. `goToURL` opens another page of the app.
   */
  inputs?: AppInputs | undefined
  /**
   * Where the wallet's own screen names the accounts among the inputs, which the app may then use. By
   * default it is the state of the route: a link from outside has none.
   */
  openedWith?: object | undefined
  /** Beside the wallet API. The manifest has to permit each by its name. */
  customHandlers?: WalletApiRequestHandlers | undefined
  onStateChange?: ((state: WebviewState) => void) | undefined
  hideLoader?: boolean | undefined
  webviewStyle?: CSSProperties | undefined
  /** Lies over the app until its first page is there. */
  Loader?: ComponentType<WebviewLoaderProps> | undefined
  ref?: Ref<WebviewApi> | undefined
}

/** Runs an embedded app in all of the room that its parent has. */
export function EmbeddedAppWebview(props: EmbeddedAppWebviewProps) {
  const { manifest } = props
  const Opening = manifest.dapp ? OpenDapp : OpenApp
  const key = `${manifest.id} ${manifest.url}`
  if (!isIssuerPage(manifest)) return <Opening key={key} {...props} />
  return (
    <IssuerPage key={key} manifest={manifest}>
      <Opening {...props} />
    </IssuerPage>
  )
}

function OpenDapp(props: EmbeddedAppWebviewProps) {
  const { account, choose } = useDappAccount(props.manifest)
  if (!useHandedAccount(props)) return null
  return account ? <OpenApp {...props} /> : <NoAccountsState onChoose={choose} />
}

function OpenApp(props: EmbeddedAppWebviewProps) {
  const { manifest, onStateChange, hideLoader, webviewStyle, Loader = WebviewLoader, ref } = props
  const { t } = useTranslation()
  const isLocal = useLocalKovaAppManifest(manifest.id) !== undefined
  const { id, holder, state, api } = useAppFrame(props)
  const { url, loading, isReady, end } = state
  useImperativeHandle(ref, () => api, [api])

  const tell = useEffectEvent((state: WebviewState) => onStateChange?.(state))
  const isAppUnavailable = end !== undefined
  useEffect(() => tell({ url, loading, isAppUnavailable }), [url, loading, isAppUnavailable])

  return (
    <div className="flex size-full flex-col">
      {isLocal && (
        <p className="shrink-0 bg-warning-transparent px-16 py-4 text-center body-3 text-warning">
          {t('webview.localApp')}
        </p>
      )}
      <div className="relative min-h-0 grow">
        <div ref={holder} className="size-full" style={webviewStyle} />
        {end && <AppEndPanel end={end} onReload={api.reload} />}
        {!end && !hideLoader && <Loader manifest={manifest} isLoading={!isReady} />}
        {!end && !isReady && <LongLoad key={id} onReload={api.reload} />}
      </div>
    </div>
  )
}
