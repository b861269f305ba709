import { type RefObject, useRef } from 'react'
import { useLocation } from 'react-router'
import { appLogger } from '#core/log/app-logger.ts'
import { AppById } from '#renderer/screens/platform/player/app-by-id.tsx'
import { WebPlatformPlayer } from '#renderer/screens/platform/player/web-platform-player.tsx'
import type { WebviewApi } from '#renderer/screens/platform/web-view/webview-api.ts'
import { translate } from '#renderer/shell/i18n/translations.ts'
import { useToasts } from '#renderer/shell/notices/toasts/toast-provider.tsx'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import type { WebviewState } from '#wallet-api/types/webview-state.ts'
import { toSwapInputs } from './swap-inputs.ts'
import { useSwapHandlers } from './use-swap-handlers.ts'

const SWAP_APP_ID = 'swapWeb'

class UnableToLoadSwapKovaError extends Error {
  override readonly name = 'UnableToLoadSwapKovaError'
}

const topBarConfig = {
  shouldDisplayReload: false,
  shouldDisplayName: false,
  shouldDisplayInfo: false,
  shouldDisplayClose: false,
  shouldDisplayNavigation: false,
}

/** The page on which the user swaps. */
export const SwapWebPlayerPage = ({ webview }: Pick<PlayerProps, 'webview'>) => (
  <AppById appId={SWAP_APP_ID}>
    {manifest => <SwapPlayer manifest={manifest} webview={webview} />}
  </AppById>
)

type PlayerProps = { manifest: KovaAppManifest; webview: RefObject<WebviewApi | null> }

function SwapPlayer({ manifest, webview }: PlayerProps) {
  const { getState } = useAppStore()
  const { state } = useLocation()
  const customHandlers = useSwapHandlers(manifest)
  const leaveIfUnavailable = useLeaveIfUnavailable()
  return (
    <WebPlatformPlayer
      manifest={manifest}
      webview={webview}
      inputs={toSwapInputs(manifest, state ?? {}, getState())}
      customHandlers={customHandlers}
      config={{ topBarConfig }}
      onStateChange={leaveIfUnavailable}
    />
  )
}

/** A page that cannot be reached leads back to where the user came from; one that fails later stays. */
function useLeaveIfUnavailable() {
  const { pushToast } = useToasts()
  const hasStarted = useRef(false)
  return ({ loading, isAppUnavailable }: WebviewState) => {
    console.info('[swap web player] state changed', { loading, isAppUnavailable })
    if (loading || hasStarted.current) return
    hasStarted.current = true
    if (!isAppUnavailable) return
    console.warn('[swap web player] Unable to load kova app', { shouldGoBack: true })
    appLogger.critical(
      new UnableToLoadSwapKovaError(
        'Failed to load swap kova app using WebPlatformPlayer in SwapWeb',
      ),
    )
    // The pages of an app are steps of the window's history, too, but not of this one.
    if (!window.navigation.canGoBack) return
    pushToast({
      id: 'swap-unavailable',
      icon: 'warning',
      title: translate('webview.end.unavailable.title'),
      text: translate('webview.end.unavailable.description'),
    })
    window.navigation.back()
  }
}
