import { useLocation } from 'react-router'
import { useWallet40Flags } from '#core/feature-flags/use-feature.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'
import { usePageArrival } from '#renderer/frame/navigation/use-page-arrival.ts'
import { WalletLayout } from '#renderer/frame/navigation/wallet-layout.tsx'
import { useOnboardingAtFirstStart } from '#renderer/screens/onboarding/container/use-onboarding-at-first-start.ts'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { WhenIdle } from '#renderer/shell/loading/when-idle.tsx'
import { KeySequenceToggle } from '#renderer/shell/lock/key-sequence-toggle.tsx'
import { useRestovaOnboardingStatus } from '#renderer/shell/restova/use-restova-onboarding-status.ts'
import { useIsAccountDetailPage } from '#renderer/shell/routes/account-route.ts'
import {
  isFullWindowRoute,
  isWalletLayoutRoute,
} from '#renderer/shell/routes/wallet-layout-routes.ts'
import { BackgroundGlow } from './background-glow.tsx'
import { NewAccountsSync } from './new-accounts-sync.ts'
import { Screens } from './screens.tsx'

const Layers = lazyPart(() => import('./layers.tsx'))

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
        <Layers />
      </WhenIdle>
      <KeySequenceToggle sequence="CRASH_TEST">
        <CrashTest />
      </KeySequenceToggle>
    </>
  )
}

function CrashTest(): never {
  throw new Error('Crash test')
}
