import { Suspense, useState } from 'react'
import { useLocation } from 'react-router'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useWalletSyncDrawer } from '../flows/use-wallet-sync-drawer.ts'
import { AnalyticsPage } from '../flows/wallet-sync-analytics.ts'
import { walletSyncDrawerVisibleSelector } from '../flows/wallet-sync-ui.slice.ts'

const WalletSyncDrawer = lazyPart(async () => ({
  default: (await import('./wallet-sync-drawer.tsx')).WalletSyncDrawer,
}))

/** The first that fits. */
const pages: [prefix: string, page: AnalyticsPage][] = [
  ['/settings', AnalyticsPage.SettingsGeneral],
  ['/accounts', AnalyticsPage.Accounts],
  ['/manager', AnalyticsPage.Manager],
  ['/sync-onboarding', AnalyticsPage.OnboardingSync],
  ['/onboarding', AnalyticsPage.Onboarding],
]

export function WalletSyncDrawerHost() {
  const path = useUpcomingPath()
  const { closeDrawer } = useWalletSyncDrawer()
  const isVisible = useAppSelector(walletSyncDrawerVisibleSelector)
  const [wasVisible, setWasVisible] = useState(false)
  if (isVisible && !wasVisible) setWasVisible(true)
  if (!wasVisible) return null
  const [, page] = pages.find(([prefix]) => path.startsWith(prefix)) ?? []
  return (
    <Suspense>
      <WalletSyncDrawer currentPage={page ?? AnalyticsPage.PostOnboarding} onClose={closeDrawer} />
    </Suspense>
  )
}

/** The drawer may open on the way to a page. The router only gets there once the page has loaded. */
function useUpcomingPath(): string {
  useLocation() // draws it anew
  return window.location.hash.slice(1)
}
