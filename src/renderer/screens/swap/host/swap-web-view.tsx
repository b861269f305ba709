import { useAppHandlers } from '#renderer/screens/platform/questions/use-app-handlers.ts'
import {
  EmbeddedAppWebview,
  type EmbeddedAppWebviewProps,
} from '#renderer/screens/platform/web-view/embedded-app-webview.tsx'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import { toSwapInputs } from './swap-inputs.ts'
import { useSwapHandlers } from './use-swap-handlers.ts'

type Props = Pick<EmbeddedAppWebviewProps, 'Loader'> & {
  manifest: KovaAppManifest
  isEmbedded: boolean
  /** That of the route "/swap". */
  initialState?: object | undefined
}

/** The swap app beside a page of the wallet. */
export function SwapWebView({ manifest, isEmbedded, Loader, initialState }: Props) {
  const { getState } = useAppStore()
  const customHandlers = useAppHandlers(manifest, useSwapHandlers(manifest))
  const asked = { ...initialState, isEmbedded: String(isEmbedded) }
  return (
    <EmbeddedAppWebview
      manifest={manifest}
      inputs={toSwapInputs(manifest, asked, getState())}
      openedWith={initialState}
      customHandlers={customHandlers}
      Loader={Loader}
    />
  )
}
