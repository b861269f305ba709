import { useLocation, useSearchParams } from 'react-router'
import { toAppInputs } from '#renderer/screens/platform/catalogue/app-inputs.ts'
import { AppById } from '#renderer/screens/platform/player/app-by-id.tsx'
import { WebPlatformPlayer } from '#renderer/screens/platform/player/web-platform-player.tsx'
import {
  counterValueCurrencySelector,
  languageSelector,
  themeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import { PERPS_APP_ID } from '#wallet-api/manifests/platform-constants.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import { PerpsDepositDialog } from './deposit/perps-deposit-dialog.tsx'
import { PerpsDepositSignDialog } from './deposit/perps-deposit-sign-dialog.tsx'
import { PerpsTransactionSignedDialog } from './perps-transaction-signed-dialog.tsx'
import { PerpsSignDialog } from './sign/perps-sign-dialog.tsx'
import { usePerpsHandlers } from './use-perps-handlers.ts'
import { PerpsWithdrawDialog } from './withdraw/perps-withdraw-dialog.tsx'

const topBarConfig = {
  shouldDisplayName: false,
  shouldDisplayInfo: false,
  shouldDisplayClose: false,
  shouldDisplayNavigation: false,
}

/** The app of the perpetual exchange, and the dialogs with which it moves money. */
export default function PerpsPage() {
  return (
    <>
      <AppById appId={PERPS_APP_ID}>{manifest => <Player manifest={manifest} />}</AppById>
      <PerpsDepositDialog />
      <PerpsDepositSignDialog />
      <PerpsWithdrawDialog />
      <PerpsSignDialog />
      <PerpsTransactionSignedDialog />
    </>
  )
}

function Player({ manifest }: { manifest: KovaAppManifest }) {
  const { getState } = useAppStore()
  const [query] = useSearchParams()
  const asked = { ...Object.fromEntries(query), ...useLocation().state }
  const customHandlers = usePerpsHandlers(manifest)
  const state = getState()
  return (
    <WebPlatformPlayer
      manifest={manifest}
      customHandlers={customHandlers}
      config={{ topBarConfig }}
      inputs={{
        theme: themeSelector(state),
        lang: languageSelector(state),
        currencyTicker: counterValueCurrencySelector(state).ticker,
        ...toAppInputs(asked, manifest, state),
      }}
    />
  )
}
