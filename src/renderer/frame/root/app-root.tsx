import { type ReactNode, Suspense, useEffect } from 'react'
import { HashRouter } from 'react-router'
import { StyleProvider } from '#design/components/layout/style-provider.tsx'
import { ThemeProvider } from '#design/norva/foundations/theme-provider.tsx'
import { WindowNavigation } from '#renderer/frame/navigation/window-navigation.ts'
import { FlowOpenersProvider } from '#renderer/screens/send/entry/opening/flow-openers-provider.tsx'
import { DrawerProvider } from '#renderer/shell/drawer/drawer-provider.tsx'
import { ErrorBoundary } from '#renderer/shell/errors/error-boundary.tsx'
import { InactivityLock } from '#renderer/shell/lock/inactivity-lock.ts'
import { reloadPage } from '#renderer/shell/persistence/leave-page.ts'
import { lazyPart } from '#renderer/shell/routes/lazy-part.ts'
import { isLockedSelector } from '#renderer/shell/store/application.slice.ts'
import { themeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { AppStartsTracker } from './app-starts-tracker.tsx'
import { MainLayout } from './main-layout.tsx'
import { WalletServices } from './wallet-services.tsx'

const CrashScreen = lazyPart(async () => ({
  default: (await import('#renderer/shell/lock/crash-screen.tsx')).CrashScreen,
}))
const UnlockPage = lazyPart(async () => ({
  default: (await import('#renderer/shell/lock/unlock-page.tsx')).UnlockPage,
}))

export function AppRoot() {
  const isLocked = useAppSelector(isLockedSelector)
  return (
    <Theme>
      <ErrorBoundary name="the wallet" Fallback={Crash}>
        <ReloadShortcut />
        <InactivityLock />
        <AppStartsTracker />
        <HashRouter>
          <WalletServices>
            <FlowOpenersProvider>
              <WindowNavigation />
            </FlowOpenersProvider>
            {isLocked ? (
              <Suspense>
                <UnlockPage />
              </Suspense>
            ) : (
              <DrawerProvider>
                <MainLayout />
              </DrawerProvider>
            )}
          </WalletServices>
        </HashRouter>
      </ErrorBoundary>
    </Theme>
  )
}

const Crash = ({ error }: { error: Error }) => (
  <Suspense>
    <ReloadShortcut isDisabled />
    <CrashScreen error={error} />
  </Suspense>
)

function Theme({ children }: { children: ReactNode }) {
  const scheme = useAppSelector(themeSelector) ?? 'light'
  return (
    <StyleProvider selectedPalette={scheme}>
      <ThemeProvider colorScheme={scheme}>{children}</ThemeProvider>
    </StyleProvider>
  )
}

/** Also takes the browser's own shortcut: after a crash, a reload would hide what happened. */
function ReloadShortcut({ isDisabled = false }: { isDisabled?: boolean }) {
  useEffect(() => {
    function reload(event: KeyboardEvent) {
      if (event.key.toLowerCase() !== 'r' || !(event.ctrlKey || event.metaKey)) return
      event.preventDefault()
      if (!isDisabled && event.key === 'r') void reloadPage()
    }
    window.addEventListener('keydown', reload)
    return () => window.removeEventListener('keydown', reload)
  }, [isDisabled])
  return null
}
