import { type ReactNode, useMemo } from 'react'
import { track } from '#core/analytics/track.ts'
import { LinkingProvider } from '#core/browser/use-links.tsx'
import { CountervaluesProvider } from '#core/countervalues/use-countervalues.tsx'
import { DomainServiceProvider } from '#core/domain-names/use-domain.tsx'
import { getWindowBridge } from '../bridge/window-bridge.ts'
import { getMakerSites } from '../services/maker-sites.ts'
import { accountsSelector } from '../store/accounts/account-selectors.ts'
import {
  counterValueCurrencySelector,
  languageSelector,
} from '../store/settings/settings-selectors.ts'
import { useAppSelector } from '../store/use-store.ts'
import { BridgeSyncProvider } from '../sync/bridge-sync-provider.tsx'
import { useExtraTrackingPairs } from './extra-tracking-pairs.ts'

const RATES_REFRESH = 60_000

/** What runs for all screens: sync, rates, names and links. */
export function WalletServices({ children }: { children: ReactNode }) {
  return (
    <Links>
      <Rates>
        <BridgeSyncProvider>
          <DomainServiceProvider>{children}</DomainServiceProvider>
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
      extraPairs={useExtraTrackingPairs()}
      refreshRate={RATES_REFRESH}
    >
      {children}
    </CountervaluesProvider>
  )
}
