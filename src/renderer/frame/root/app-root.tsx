import { type ReactNode, Suspense, useEffect, useState } from 'react'
import { HashRouter } from 'react-router'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ThemeProvider } from '#design/norva/foundations/theme-provider.tsx'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { WindowNavigation } from '#renderer/frame/navigation/window-navigation.tsx'
import { AppAvailabilityGate } from '#renderer/screens/availability/app-availability-gate.tsx'
import { PostOnboardingServices } from '#renderer/screens/post-onboarding/post-onboarding-services.tsx'
import { DrawerProvider } from '#renderer/shell/drawer/drawer-provider.tsx'
import { ErrorBoundary } from '#renderer/shell/errors/error-boundary.tsx'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { InactivityLock } from '#renderer/shell/lock/inactivity-lock.ts'
import { reloadPage } from '#renderer/shell/persistence/leave-page.ts'
import { createHistoryWindow } from '#renderer/shell/routes/history-window.ts'
import { findAccountIdByAlias } from '#renderer/shell/store/accounts/use-account-id-by-alias.ts'
import { isLockedSelector } from '#renderer/shell/store/application.slice.ts'
import { localeSelector, themeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'
import { AppStartsTracker } from './app-starts-tracker.tsx'
import { EmbeddedSwapProvider } from './embedded-swap-provider.tsx'
import { ErrorToasts } from './error-toasts.ts'
import { MainLayout } from './main-layout.tsx'
import { PhraseGuard } from './phrase-guard.ts'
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
        <Router>
          <WalletServices>
            <ErrorToasts />
            <PhraseGuard />
            <WindowNavigation />
            <AppAvailabilityGate>
              {isLocked ? (
                <Suspense>
                  <UnlockPage />
                </Suspense>
              ) : (
                <DrawerProvider>
                  <PostOnboardingServices>
                    <EmbeddedSwapProvider>
                      <MainLayout />
                    </EmbeddedSwapProvider>
                  </PostOnboardingServices>
                </DrawerProvider>
              )}
            </AppAvailabilityGate>
          </WalletServices>
        </Router>
      </ErrorBoundary>
    </Theme>
  )
}

function Router({ children }: { children: ReactNode }) {
  const { getState } = useAppStore()
  const [historyWindow] = useState(() =>
    createHistoryWindow(alias => findAccountIdByAlias(getState(), alias)),
  )
  return <HashRouter window={historyWindow}>{children}</HashRouter>
}

function Crash({ error, retry }: { error: Error; retry(): void }) {
  const { t } = useTranslation()
  const goHome = () => {
    location.replace('#/')
    retry()
  }
  return (
    <Suspense>
      <ReloadShortcut isDisabled />
      <CrashScreen error={error}>
        <ActionButton onClick={goHome}>{t('notFound.toPortfolio')}</ActionButton>
      </CrashScreen>
    </Suspense>
  )
}

function Theme({ children }: { children: ReactNode }) {
  const scheme = useAppSelector(themeSelector)
  return (
    <StyleProvider selectedPalette={scheme}>
      <ThemeProvider colorScheme={scheme} numberLocale={useAppSelector(localeSelector)}>
        {children}
      </ThemeProvider>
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
