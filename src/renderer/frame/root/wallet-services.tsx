import { type ReactNode, useMemo } from 'react'
import { track } from '#core/analytics/track.ts'
import { LinkingProvider } from '#core/browser/use-links.tsx'
import { CountervaluesProvider } from '#core/countervalues/use-countervalues.tsx'
import { DomainServiceProvider } from '#core/domain-names/use-domain.tsx'
import { ManifestProviders } from '#renderer/screens/platform/manifests/manifest-providers.tsx'
import { WalletSyncProvider } from '#renderer/screens/wallet-sync/service/wallet-sync-provider.tsx'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'
import { ToastProvider } from '#renderer/shell/notices/toasts/toast-provider.tsx'
import { UpdaterProvider } from '#renderer/shell/notices/updater/updater-provider.tsx'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import {
  counterValueCurrencySelector,
  languageSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { BridgeSyncProvider } from '#renderer/shell/sync/bridge-sync-provider.tsx'
import { extraTrackingPairsSelector } from '#renderer/shell/sync/extra-tracking.slice.ts'
import { getMakerSites } from '#renderer/shell/websites/maker-sites.ts'
import { RampCatalogProvider } from '#wallet-api/manifests/ramp-catalogue.tsx'
import { useSettledPayments } from './use-settled-payments.ts'

const RATES_REFRESH = 60_000
const CATALOGUE_REFRESH = 1_800_000

/** What runs for all screens: sync, rates, names, links, updates and toasts. */
export function WalletServices({ children }: { children: ReactNode }) {
  return (
    <Links>
      <Rates>
        <ToastProvider>
          <AccountSync>
            <DomainServiceProvider>
              <UpdaterProvider>
                <RampCatalogProvider updateFrequency={CATALOGUE_REFRESH}>
                  <ManifestProviders>
                    <WalletSyncProvider>{children}</WalletSyncProvider>
                  </ManifestProviders>
                </RampCatalogProvider>
              </UpdaterProvider>
            </DomainServiceProvider>
          </AccountSync>
        </ToastProvider>
      </Rates>
    </Links>
  )
}

const AccountSync = ({ children }: { children: ReactNode }) => (
  <BridgeSyncProvider onSendingSettled={useSettledPayments()}>{children}</BridgeSyncProvider>
)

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
