import { type ComponentType, useRef, useState } from 'react'
import { useMobileView } from '#renderer/screens/platform/player/use-mobile-view.ts'
import { useAppHandlers } from '#renderer/screens/platform/questions/use-app-handlers.ts'
import {
  EmbeddedAppWebview,
  type WebviewLoaderProps,
} from '#renderer/screens/platform/web-view/embedded-app-webview.tsx'
import type { WebviewApi } from '#renderer/screens/platform/web-view/webview-api.ts'
import type { AppInputs } from '#wallet-api/manifests/app-url.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import { initialWebviewState } from '#wallet-api/types/webview-state.ts'
import { useBuySellAppIds } from './use-buy-sell-app-ids.ts'
import { useReturn } from './use-return.ts'
import { WebKFBPlayerTopBar } from './web-kfb-player-top-bar.tsx'

type Props = {
  manifest: KovaAppManifest
  inputs?: AppInputs
  Loader?: ComponentType<WebviewLoaderProps>
  /** Where the app that compares providers has its page; those of the providers are below it. */
  basePath: string
}

/** The app that compares providers, or a provider's, with a way back from one to the other. */
export function WebKFBPlayer({ manifest, inputs, Loader, basePath }: Props) {
  const [state, setState] = useState(initialWebviewState)
  const { mobileView, setMobileView } = useMobileView()
  const webview = useRef<WebviewApi>(null)
  const customHandlers = useAppHandlers(manifest)
  const isOnOwnHost =
    useBuySellAppIds().includes(manifest.id) &&
    (!state.url || getHost(state.url) === getHost(manifest.url))
  const goBack = useReturn({ url: state.url, isOnOwnHost, basePath, webview })
  return (
    <div className="absolute inset-0 flex flex-col">
      <WebKFBPlayerTopBar
        isOnOwnHost={isOnOwnHost}
        isLoading={state.loading}
        webview={webview}
        mobileView={mobileView}
        setMobileView={setMobileView}
        onBack={goBack}
      />
      <div
        className="mx-auto min-h-0 w-full grow"
        style={{ maxWidth: mobileView.display ? mobileView.width || 355 : undefined }}
      >
        <EmbeddedAppWebview
          ref={webview}
          manifest={manifest}
          inputs={inputs}
          customHandlers={customHandlers}
          Loader={Loader}
          onStateChange={setState}
        />
      </div>
    </div>
  )
}

const getHost = (url: string) => (URL.canParse(url) ? new URL(url).hostname : undefined)
