import { type ReactNode, useMemo } from 'react'
import { track } from '#core/analytics/track.ts'
import { LinkingProvider } from '#core/browser/use-links.tsx'
import { CountervaluesProvider } from '#core/countervalues/use-countervalues.tsx'
import { DomainServiceProvider } from '#core/domain-names/use-domain.tsx'
import { getWindowBridge } from '../bridge/window-bridge.ts'
import { ToastProvider } from '../notices/toasts/toast-provider.tsx'
import { UpdaterProvider } from '../notices/updater/updater-provider.tsx'
import { getMakerSites } from '../services/maker-sites.ts'
import { accountsSelector } from '../store/accounts/account-selectors.ts'
import {
  counterValueCurrencySelector,
  languageSelector,
} from '../store/settings/settings-selectors.ts'
import { extraTrackingPairsSelector } from '../store/slices/extra-tracking.slice.ts'
import { useAppSelector } from '../store/use-store.ts'
import { BridgeSyncProvider } from '../sync/bridge-sync-provider.tsx'

const RATES_REFRESH = 60_000

/** What runs for all screens: sync, rates, names, links, updates and toasts. */
export function WalletServices({ children }: { children: ReactNode }) {
  return (
    <Links>
      <Rates>
        <BridgeSyncProvider>
          <DomainServiceProvider>
            <UpdaterProvider>
              <ToastProvider>{children}</ToastProvider>
            </UpdaterProvider>
          </DomainServiceProvider>
        </BridgeSyncProvider>
      </Rates>
    </Links>
  )
}

function Links({ children }: { children: ReactNode }) {
  const language = useAppSelector(languageSelector)
  const linking = useMemo(
    () => ({
      openExternal: (url: string) => getWindowBridge().shell.openExternal(url),
      onLinkOpened: (url: string) => void track('OpenURL', { url }),
      localization: { language, sites: getMakerSites() },
    }),
    [language],
  )
  return <LinkingProvider linking={linking}>{children}</LinkingProvider>
}

function Rates({ children }: { children: ReactNode }) {
  return (
    <CountervaluesProvider
      accounts={useAppSelector(accountsSelector)}
      to={useAppSelector(counterValueCurrencySelector)}
      extraPairs={useAppSelector(extraTrackingPairsSelector)}
      refreshRate={RATES_REFRESH}
    >
      {children}
    </CountervaluesProvider>
  )
}
