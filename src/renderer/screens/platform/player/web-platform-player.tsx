import { type ComponentType, type RefObject, useRef } from 'react'
import type { AppInputs } from '#wallet-api/manifests/app-url.ts'
import type { WalletApiRequestHandlers } from '#wallet-api/server/wallet-api-server.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import type { WebviewState } from '#wallet-api/types/webview-state.ts'
import { useAppHandlers } from '../questions/use-app-handlers.ts'
import { EmbeddedAppWebview, type WebviewLoaderProps } from '../web-view/embedded-app-webview.tsx'
import type { WebviewApi } from '../web-view/webview-api.ts'
import { PlayerPage } from './player-page.tsx'
import { PlayerTopBar, type TopBarConfig } from './player-top-bar.tsx'
import { useMobileView } from './use-mobile-view.ts'

export type WebPlatformPlayerProps = {
  manifest: KovaAppManifest
  inputs?: AppInputs | undefined
  /** Without it there is no way to leave in the top bar. */
  onClose?: (() => void) | undefined
  config?: { topBarConfig?: TopBarConfig } | undefined
  Loader?: ComponentType<WebviewLoaderProps> | undefined
  /** They go before the wallet's own of the same name. */
  customHandlers?: WalletApiRequestHandlers | undefined
  onStateChange?: ((state: WebviewState) => void) | undefined
  /** For a page that reloads the app from outside. */
  webview?: RefObject<WebviewApi | null> | undefined
}

/** An embedded app as a screen of its own: it takes all of the page. */
export function WebPlatformPlayer(props: WebPlatformPlayerProps) {
  const { manifest, inputs, onClose, config, Loader, onStateChange } = props
  const { mobileView, setMobileView } = useMobileView()
  const ownWebview = useRef<WebviewApi>(null)
  const { webview = ownWebview } = props
  const customHandlers = useAppHandlers(manifest, props.customHandlers)
  return (
    <PlayerPage
      mobileView={mobileView}
      topBar={
        <PlayerTopBar
          {...config?.topBarConfig}
          manifest={manifest}
          onClose={onClose}
          webview={webview}
          mobileView={mobileView}
          setMobileView={setMobileView}
        />
      }
    >
      <EmbeddedAppWebview
        ref={webview}
        manifest={manifest}
        inputs={inputs}
        customHandlers={customHandlers}
        Loader={Loader}
        onStateChange={onStateChange}
      />
    </PlayerPage>
  )
}
