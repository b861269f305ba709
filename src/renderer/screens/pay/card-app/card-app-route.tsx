import { useLocation, useParams, useSearchParams } from 'react-router'
import { WebKFBPlayer } from '#renderer/screens/buy-sell/web-kfb-player.tsx'
import { toAppInputs } from '#renderer/screens/platform/catalogue/app-inputs.ts'
import { AppById } from '#renderer/screens/platform/player/app-by-id.tsx'
import {
  developerModeSelector,
  languageSelector,
  localeSelector,
  themeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'

/** An app of the payment card, such as "/card/cl-card". */
export default function CardAppRoute() {
  const { appId = '' } = useParams()
  return <AppById appId={appId}>{manifest => <Player manifest={manifest} />}</AppById>
}

function Player({ manifest }: { manifest: KovaAppManifest }) {
  const { getState } = useAppStore()
  const location = useLocation()
  const [query] = useSearchParams()
  const state = getState()
  const inputs = {
    theme: themeSelector(state),
    ...toAppInputs({ ...location.state }, manifest, state),
    lang: languageSelector(state),
    locale: localeSelector(state),
    devMode: developerModeSelector(state),
    ...toAppInputs(Object.fromEntries(query), manifest, state),
  }
  return <WebKFBPlayer key={location.key} manifest={manifest} inputs={inputs} basePath="/card" />
}
