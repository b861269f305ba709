import { useEffect } from 'react'
import { useLocation, useNavigate, useParams, useSearchParams } from 'react-router'
import { track } from '#core/analytics/track.ts'
import {
  languageSelector,
  themeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'
import { useKovaAppManifest } from '#wallet-api/manifests/use-kova-app-manifest.ts'
import { WebPlatformPlayer } from '../player/web-platform-player.tsx'
import { toAppInputs } from './app-inputs.ts'
import { useRememberUse } from './use-recently-used.ts'

/** For analytics, as all of the swap's screens have it. */
const swapProperties = { swapVersion: '2.35', flow: 'swap', kova_app: 'swap' }

/** The embedded app that the address names. */
export default function EmbeddedAppScreen(props: { appId?: string }) {
  const { appId = props.appId } = useParams()
  const navigate = useNavigate()
  const store = useAppStore()
  const [query] = useSearchParams()
  // A link from outside can only ask by its query.
  const asked: Record<string, unknown> = { ...useLocation().state, ...Object.fromEntries(query) }
  const read = (name: string) => {
    const value = asked[name]
    return typeof value === 'string' ? value : undefined
  }
  const returnTo = read('returnTo')
  const manifest = useKovaAppManifest(appId, read('customDappUrl'))
  const theme = useAppSelector(themeSelector)
  const lang = useAppSelector(languageSelector)

  const rememberUse = useRememberUse()
  const id = manifest?.id
  useEffect(() => {
    if (id) rememberUse(id)
  }, [id, rememberUse])

  function close() {
    if (returnTo?.startsWith('/swap')) {
      const event = { ...swapProperties, button: 'close X', partner: appId, page: 'swap' }
      void track('button_click', event)
    }
    void navigate(returnTo ?? '/platform')
  }

  return (
    manifest && (
      <WebPlatformPlayer
        manifest={manifest}
        inputs={{ theme, lang, ...toAppInputs(asked, manifest, store.getState()) }}
        onClose={close}
      />
    )
  )
}
