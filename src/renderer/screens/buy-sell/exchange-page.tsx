import { useLocation, useParams, useSearchParams } from 'react-router'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { toAppInputs } from '#renderer/screens/platform/catalogue/app-inputs.ts'
import { AppById } from '#renderer/screens/platform/player/app-by-id.tsx'
import {
  counterValueCurrencySelector,
  developerModeSelector,
  languageSelector,
  localeSelector,
  themeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import { BuySellLoader } from './buy-sell-loader.tsx'
import { WebKFBPlayer } from './web-kfb-player.tsx'

const DEFAULT_APP_ID = 'multibuy-v2'

/** Buys and sells for money: first the app that compares providers, then the provider's own. */
export default function ExchangePage() {
  const configured = useFeature('buySellUi').params?.manifestId
  const { appId = configured ?? DEFAULT_APP_ID } = useParams()
  return <AppById appId={appId}>{manifest => <Player manifest={manifest} />}</AppById>
}

function Player({ manifest }: { manifest: KovaAppManifest }) {
  const { getState } = useAppStore()
  const location = useLocation()
  const [query] = useSearchParams()
  const state = getState()
  const inputs = {
    theme: themeSelector(state),
    lang: languageSelector(state),
    locale: localeSelector(state),
    fiatCurrencyId: counterValueCurrencySelector(state).ticker,
    devMode: developerModeSelector(state),
    ...toAppInputs({ ...location.state, ...Object.fromEntries(query) }, manifest, state),
  }
  return (
    <WebKFBPlayer
      key={location.key}
      manifest={manifest}
      inputs={inputs}
      Loader={BuySellLoader}
      basePath="/exchange"
    />
  )
}
