import { Suspense } from 'react'
import { useLocation } from 'react-router'
import { getEnv } from '#core/env/env.ts'
import { useWallet40Flags } from '#core/feature-flags/use-feature.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'
import { StartQuestionHost } from '#renderer/engagement/at-start/start-question-host.tsx'
import { usePageArrival } from '#renderer/frame/navigation/use-page-arrival.ts'
import { WalletLayout } from '#renderer/frame/navigation/wallet-layout.tsx'
import { AssetPickerHost } from '#renderer/screens/asset-picker/dialog/asset-picker-host.tsx'
import { useOnboardingAtFirstStart } from '#renderer/screens/onboarding/container/use-onboarding-at-first-start.ts'
import { SendFlowHost } from '#renderer/screens/send/entry/send-flow-host.tsx'
import { WalletSyncDrawerHost } from '#renderer/screens/wallet-sync/drawer/wallet-sync-drawer-host.tsx'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { WhenIdle } from '#renderer/shell/loading/when-idle.tsx'
import { KeySequenceToggle } from '#renderer/shell/lock/key-sequence-toggle.tsx'
import { Toaster } from '#renderer/shell/notices/toasts/toaster.tsx'
import { useRestovaOnboardingStatus } from '#renderer/shell/restova/use-restova-onboarding-status.ts'
import { useIsAccountDetailPage } from '#renderer/shell/routes/account-route.ts'
import {
  isFullWindowRoute,
  isWalletLayoutRoute,
} from '#renderer/shell/routes/wallet-layout-routes.ts'
import { BackgroundGlow } from './background-glow.tsx'
import { FamilyAppEffects } from './family-app-effects.tsx'
import { NewAccountsSync } from './new-accounts-sync.ts'
import { Screens } from './screens.tsx'

const ModalHost = lazyPart(async () => ({
  default: (await import('#renderer/shell/modals/modal-host.tsx')).ModalHost,
}))
const ActionMenuDialog = lazyPart(async () => ({
  default: (await import('#renderer/screens/platform/questions/action-menu-dialog.tsx'))
    .ActionMenuDialog,
}))
const BuyDeviceDialog = lazyPart(async () => ({
  default: (await import('#renderer/shell/device-action/screens/host/buy-device-dialog.tsx'))
    .BuyDeviceDialog,
}))
const CurrencyRegionRestrictedDialog = lazyPart(async () => {
  const module = await import('#renderer/screens/asset/currency-region-restricted-dialog.tsx')
  return { default: module.CurrencyRegionRestrictedDialog }
})

const AccountPublicKeyUnavailableDialog = lazyPart(async () => {
  const module = await import(
    '#renderer/screens/accounts/addresses/account-public-key-unavailable-dialog.tsx'
  )
  return { default: module.AccountPublicKeyUnavailableDialog }
})

const FinishPostOnboardingDialog = lazyPart(async () => {
  const module = await import(
    '#renderer/screens/post-onboarding/hub/finish-post-onboarding-dialog.tsx'
  )
  return { default: module.FinishPostOnboardingDialog }
})

const GenericAwarenessModalDialog = lazyPart(async () => {
  const module = await import('#renderer/engagement/awareness/generic-awareness-modal-dialog.tsx')
  return { default: module.GenericAwarenessModalDialog }
})

const PortfolioProductTour = lazyPart(async () => ({
  default: (await import('#renderer/engagement/tours/product-tour.tsx')).PortfolioProductTour,
}))

const InformationCenterDrawer = lazyPart(async () => {
  const module = await import(
    '#renderer/engagement/information-centre/information-centre-drawer.tsx'
  )
  return { default: module.InformationCenterDrawer }
})

const EmbeddedAppLayers = lazyPart(
  () => import('#renderer/screens/platform/embedded-app-layers.tsx'),
)

const DeveloperOverlays = lazyPart<object>(() =>
  getEnv('DEVELOPER_TOOLS')
    ? import('#renderer/devtools/shell/overlays.tsx')
    : Promise.resolve({ default: () => null }),
)

const SwapTransactionStatusDialog = lazyPart(async () => {
  const module = await import('#renderer/screens/swap/status/swap-transaction-status-dialog.tsx')
  return { default: module.SwapTransactionStatusDialog }
})

/** What stands around every screen. */
export function MainLayout() {
  const { pathname } = useLocation()
  useOnboardingAtFirstStart()
  usePageArrival()
  useRestovaOnboardingStatus()
  const { shouldDisplayAggregatedAssets } = useWallet40Flags('desktop')
  const isAccountDetailPage = useIsAccountDetailPage(pathname)
  const isOnCanvas =
    isAccountDetailPage || isWalletLayoutRoute(pathname, { shouldDisplayAggregatedAssets })
  return (
    <>
      <NewAccountsSync priority={2} />
      <div className={cn('relative h-screen', isOnCanvas ? 'bg-canvas' : 'bg-base')}>
        {isOnCanvas && <BackgroundGlow pathname={pathname} />}
        {isFullWindowRoute(pathname) ? (
          <div className="relative h-full overflow-y-auto">
            <Screens />
          </div>
        ) : (
          <WalletLayout>
            <Screens />
          </WalletLayout>
        )}
      </div>
      <WhenIdle>
        <FamilyAppEffects />
        <Suspense>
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
          <DeveloperOverlays />
        </Suspense>
      </WhenIdle>
      <StartQuestionHost />
      <AssetPickerHost />
      <SendFlowHost />
      <WalletSyncDrawerHost />
      <Toaster />
      <KeySequenceToggle sequence="CRASH_TEST">
        <CrashTest />
      </KeySequenceToggle>
    </>
  )
}

function CrashTest(): never {
  throw new Error('Crash test')
}
