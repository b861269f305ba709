import { type ComponentType, useEffect, useRef, useState } from 'react'
import { PlayerPage } from '#renderer/screens/platform/player/player-page.tsx'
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
import { forgetReturn, readReturn } from './return-memory.ts'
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
  const isComparing = useBuySellAppIds().includes(manifest.id)
  useEffect(() => {
    if (isComparing) forgetReturn()
  }, [isComparing])
  const isOnOwnHost = isComparing && (!state.url || getHost(state.url) === getHost(manifest.url))
  const goBack = useReturn({
    manifestId: manifest.id,
    url: state.url,
    isOnOwnHost,
    basePath,
    webview,
  })
  return (
    <PlayerPage
      mobileView={mobileView}
      topBar={
        <WebKFBPlayerTopBar
          isOnOwnHost={isOnOwnHost}
          lastScreen={readReturn(manifest.id).lastScreen}
          isLoading={state.loading}
          webview={webview}
          mobileView={mobileView}
          setMobileView={setMobileView}
          onBack={goBack}
        />
      }
    >
      <h1 className="sr-only">{manifest.name}</h1>
      <EmbeddedAppWebview
        ref={webview}
        manifest={manifest}
        inputs={inputs}
        customHandlers={customHandlers}
        Loader={Loader}
        onStateChange={setState}
      />
    </PlayerPage>
  )
}

const getHost = (url: string) => (URL.canParse(url) ? new URL(url).hostname : undefined)
