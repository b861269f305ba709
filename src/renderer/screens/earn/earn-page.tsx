import { useLocation, useSearchParams } from 'react-router'
import { useTranslation } from '#core/display/use-translation.ts'
import { useWallet40Flags } from '#core/feature-flags/use-feature.tsx'
import { toAppInputs } from '#renderer/screens/platform/catalogue/app-inputs.ts'
import { AppById } from '#renderer/screens/platform/player/app-by-id.tsx'
import { WebPlatformPlayer } from '#renderer/screens/platform/player/web-platform-player.tsx'
import { useEarnReports } from '#renderer/screens/platform/questions/use-earn-reports.ts'
import {
  counterValueCurrencySelector,
  discreetModeSelector,
  languageSelector,
  themeSelector,
  userLocaleSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import type { WalletApiRequestHandlers } from '#wallet-api/server/wallet-api-server.ts'
import { getEarnUiVersion } from './earn-ui-version.ts'

const DEFAULT_APP_ID = 'earn'
const appIds = [DEFAULT_APP_ID, 'earn-stg', 'earn-prd-eks']

const topBarConfig = {
  shouldDisplayName: false,
  shouldDisplayInfo: false,
  shouldDisplayClose: false,
  shouldDisplayNavigation: false,
}

const customHandlers: WalletApiRequestHandlers = {
  /** This app gets no second page. */
  'custom.kovaApp.modal.open': () => undefined,
}

/** The app that puts coins to work. */
export default function EarnPage() {
  const { t } = useTranslation()
  const { getState } = useAppStore()
  const location = useLocation()
  const [query] = useSearchParams()
  const { shouldDisplayEarnUpselling, shouldDisplayEarnSimulator } = useWallet40Flags('desktop')
  const { appId, customDappUrl, ...asked } = {
    ...location.state,
    ...Object.fromEntries(query),
  } as Record<string, unknown>
  const state = getState()
  const earnAppId = appIds.find(id => id === appId) ?? DEFAULT_APP_ID
  useEarnReports(earnAppId, true)
  return (
    <AppById
      appId={earnAppId}
      customDappUrl={typeof customDappUrl === 'string' ? customDappUrl : undefined}
    >
      {manifest => (
        <WebPlatformPlayer
          key={location.key}
          manifest={manifest}
          customHandlers={customHandlers}
          config={{ topBarConfig: { ...topBarConfig, title: t('earn.title') } }}
          inputs={{
            theme: themeSelector(state),
            lang: languageSelector(state),
            locale: userLocaleSelector(state),
            currencyTicker: counterValueCurrencySelector(state).ticker,
            discreetMode: discreetModeSelector(state),
            uiVersion: getEarnUiVersion({
              shouldDisplayEarnUpselling,
              shouldDisplayEarnSimulator,
              baseUiVersion: manifest.params?.uiVersion as string | undefined,
            }),
            ...toAppInputs(asked, manifest, state),
          }}
        />
      )}
    </AppById>
  )
}
