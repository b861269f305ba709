import { useEffect } from 'react'
import { Navigate, useLocation, useNavigate, useParams, useSearchParams } from 'react-router'
import { track } from '#core/analytics/track.ts'
import {
  languageSelector,
  themeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'
import { PERPS_APP_ID } from '#wallet-api/manifests/platform-constants.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import { AppById } from '../player/app-by-id.tsx'
import { WebPlatformPlayer } from '../player/web-platform-player.tsx'
import { useEarnReports } from '../questions/use-earn-reports.ts'
import { toAppInputs } from './app-inputs.ts'
import { useRememberUse } from './use-recently-used.ts'

/** No second slash, and nothing that the browser skips before one. */
const OWN_PATH = /^\/(?![\s/\\])/

/** For analytics, as all of the swap's screens have it. */
const swapProperties = { swapVersion: '2.35', flow: 'swap', kova_app: 'swap' }

/** The embedded app that the address names. */
export default function EmbeddedAppScreen(props: { appId?: string }) {
  const { appId = props.appId ?? '' } = useParams()
  const [query] = useSearchParams()
  const { search, state } = useLocation()
  if (appId === PERPS_APP_ID) return <Navigate to={`/perps${search}`} state={state} replace />
  // A link from outside can only ask by its query, which must not change the wallet's own words.
  const asked: Record<string, unknown> = { ...Object.fromEntries(query), ...state }
  return (
    <AppById appId={appId} customDappUrl={readText(asked.customDappUrl)}>
      {manifest => <AppPlayer manifest={manifest} asked={asked} />}
    </AppById>
  )
}

/** It may come from a link: no other site, which the router could not even open. */
function readOwnPath(value: unknown): string | undefined {
  const path = readText(value)
  return path && OWN_PATH.test(path) ? path : undefined
}

const readText = (value: unknown) => (typeof value === 'string' ? value : undefined)

type Props = { manifest: KovaAppManifest; asked: Record<string, unknown> }

function AppPlayer({ manifest, asked }: Props) {
  const { id } = manifest
  const navigate = useNavigate()
  const store = useAppStore()
  const returnTo = readOwnPath(asked.returnTo)
  const theme = useAppSelector(themeSelector)
  const lang = useAppSelector(languageSelector)

  useEarnReports(id, 'accountId' in asked || 'yieldId' in asked)
  const rememberUse = useRememberUse()
  useEffect(() => rememberUse(id), [id, rememberUse])

  function close() {
    if (returnTo?.startsWith('/swap')) {
      const event = { ...swapProperties, button: 'close X', partner: id, page: 'swap' }
      void track('button_click', event)
    }
    void navigate(returnTo ?? '/platform')
  }

  return (
    <WebPlatformPlayer
      manifest={manifest}
      inputs={{ theme, lang, ...toAppInputs(asked, manifest, store.getState()) }}
      onClose={close}
    />
  )
}
