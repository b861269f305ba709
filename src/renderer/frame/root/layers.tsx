import { Suspense } from 'react'
import { getEnv } from '#core/env/env.ts'
import { ExportLogsButton } from '#design/wallet/export-logs/export-logs-button.tsx'
import { StartQuestionHost } from '#renderer/engagement/at-start/start-question-host.tsx'
import { GenericAwarenessModalDialog } from '#renderer/engagement/awareness/generic-awareness-modal-dialog.tsx'
import { InformationCenterDrawer } from '#renderer/engagement/information-centre/information-centre-drawer.tsx'
import { PortfolioProductTour } from '#renderer/engagement/tours/product-tour.tsx'
import { AccountPublicKeyUnavailableDialog } from '#renderer/screens/accounts/addresses/account-public-key-unavailable-dialog.tsx'
import { CurrencyRegionRestrictedDialog } from '#renderer/screens/asset/currency-region-restricted-dialog.tsx'
import { AssetPickerHost } from '#renderer/screens/asset-picker/dialog/asset-picker-host.tsx'
import EmbeddedAppLayers from '#renderer/screens/platform/embedded-app-layers.tsx'
import { ActionMenuDialog } from '#renderer/screens/platform/questions/action-menu-dialog.tsx'
import { FinishPostOnboardingDialog } from '#renderer/screens/post-onboarding/hub/finish-post-onboarding-dialog.tsx'
import { SendFlowHost } from '#renderer/screens/send/entry/send-flow-host.tsx'
import { SwapTransactionStatusDialog } from '#renderer/screens/swap/status/swap-transaction-status-dialog.tsx'
import { WalletSyncDrawerHost } from '#renderer/screens/wallet-sync/drawer/wallet-sync-drawer-host.tsx'
import { BuyDeviceDialog } from '#renderer/shell/device-action/screens/host/buy-device-dialog.tsx'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { ModalHost } from '#renderer/shell/modals/modal-host.tsx'
import { Toaster } from '#renderer/shell/notices/toasts/toaster.tsx'
import { queryDevtoolsSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { CompiledScriptKeeper } from './compiled-script-keeper.ts'
import { FamilyAppEffects } from './family-app-effects.tsx'

const DeveloperOverlays = lazyPart<object>(() =>
  getEnv('DEVELOPER_TOOLS')
    ? import('#renderer/devtools/shell/overlays.tsx')
    : Promise.resolve({ default: () => null }),
)

const QueryCachePanel = lazyPart(
  () => import('#renderer/devtools/overlay-panels/query-cache-panel.tsx'),
)

/** What may come over any screen. Nothing of it is in the first picture, which does not wait for it. */
export default function Layers() {
  return (
    <>
      <CompiledScriptKeeper />
      <ExportLogsButton hookToShortcut />
      <FamilyAppEffects />
      <ModalHost />
      <ActionMenuDialog />
      <EmbeddedAppLayers />
      <SwapTransactionStatusDialog />
      <BuyDeviceDialog />
      <CurrencyRegionRestrictedDialog />
      <AccountPublicKeyUnavailableDialog />
      <FinishPostOnboardingDialog />
      <GenericAwarenessModalDialog />
      <PortfolioProductTour />
      <InformationCenterDrawer />
      <StartQuestionHost />
      <AssetPickerHost />
      <SendFlowHost />
      <WalletSyncDrawerHost />
      <Toaster />
      <Suspense>
        <DeveloperOverlays />
        {useAppSelector(queryDevtoolsSelector) && <QueryCachePanel />}
      </Suspense>
    </>
  )
}
