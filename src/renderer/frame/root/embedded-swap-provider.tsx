import type { ComponentType, ReactNode } from 'react'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import {
  type EmbeddedSwap,
  EmbeddedSwapContext,
} from '#renderer/screens/asset/swap/embedded-swap.ts'
import { WebviewLoader } from '#renderer/screens/platform/web-view/webview-loader.tsx'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { useRemoteKovaAppContext } from '#wallet-api/manifests/remote-manifests.tsx'
import { useKovaAppManifest } from '#wallet-api/manifests/use-kova-app-manifest.ts'

const SWAP_APP_ID = 'swap-kova-app'

const embeddedSwap: EmbeddedSwap = {
  SwapWebView: lazyPart(async () => {
    const { SwapWebView } = await import('#renderer/screens/swap/host/swap-web-view.tsx')
    // The pages beside which it stands hand on the manifest and do not look into it.
    return { default: SwapWebView as ComponentType<object> }
  }),
  SwapWebViewLoader: WebviewLoader,
  useSwapManifest() {
    const { state, updateManifests } = useRemoteKovaAppContext()
    const manifest = useKovaAppManifest(SWAP_APP_ID)
    return { manifest, isLoading: state.isLoading, refresh: updateManifests }
  },
}

/** Lets the pages of assets show the swap app beside them. */
export function EmbeddedSwapProvider({ children }: { children: ReactNode }) {
  const isWanted = useFeature('kfbSwapKovaAppOnAsset').enabled
  return (
    <EmbeddedSwapContext value={isWanted ? embeddedSwap : undefined}>
      {children}
    </EmbeddedSwapContext>
  )
}
