import { useLocation } from 'react-router'
import { useWallet40Flags } from '#core/feature-flags/use-feature.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'
import { isWalletLayoutRoute } from '../layout/wallet-layout-routes.ts'
import { KeySequenceToggle } from '../lock/key-sequence-toggle.tsx'
import { ModalHost } from '../modals/modal-host.tsx'
import { AppStartsTracker } from './app-starts-tracker.tsx'
import { FamilyAppEffects } from './family-app-effects.tsx'
import { NewAccountsSync } from './new-accounts-sync.ts'
import { Screens } from './screens.tsx'

/** What stands around every screen. */
export function MainLayout() {
  const { pathname } = useLocation()
  const { shouldDisplayAggregatedAssets } = useWallet40Flags('desktop')
  const isOnCanvas = isWalletLayoutRoute(pathname, { shouldDisplayAggregatedAssets })
  return (
    <>
      <NewAccountsSync priority={2} />
      <AppStartsTracker />
      <FamilyAppEffects />
      <div className={cn('h-screen overflow-y-auto', isOnCanvas ? 'bg-canvas' : 'bg-base')}>
        <Screens />
      </div>
      <ModalHost />
      <KeySequenceToggle sequence="CRASH_TEST">
        <CrashTest />
      </KeySequenceToggle>
    </>
  )
}

function CrashTest(): never {
  throw new Error('Crash test')
}
