import { type ReactNode, useMemo } from 'react'
import { APP_VERSION } from '#core/env/app-version.ts'
import {
  type EmbeddedApps,
  EmbeddedAppsContext,
} from '#renderer/shell/stake-programs/embedded-apps.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import {
  allowDebugAppsSelector,
  allowExperimentalAppsSelector,
  catalogProviderSelector,
  languageSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { toWalletApiAccount } from '#wallet-api/handlers/app-accounts.ts'
import { buildAppUrlWithParams, isDappManifest } from '#wallet-api/manifests/app-url.ts'
import { useLocalKovaAppContext } from '#wallet-api/manifests/local-manifests.tsx'
import {
  type CatalogueParameters,
  RemoteKovaAppProvider,
  useRemoteKovaAppContext,
} from '#wallet-api/manifests/remote-manifests.tsx'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import { LocalApps } from './discover-state.tsx'

/** Milliseconds. */
const UPDATE_FREQUENCY = 30 * 60_000

/** The embedded apps that there are, for all that leads to one. */
export function ManifestProviders({ children }: { children: ReactNode }) {
  const dispatch = useAppDispatch()
  const allowDebugApps = useAppSelector(allowDebugAppsSelector)
  const allowExperimentalApps = useAppSelector(allowExperimentalAppsSelector)
  const lang = useAppSelector(languageSelector)
  const parameters: CatalogueParameters = {
    platform: 'desktop',
    zvxVersion: APP_VERSION,
    allowDebugApps,
    allowExperimentalApps,
    lang,
  }
  return (
    <LocalApps>
      <RemoteKovaAppProvider
        parameters={parameters}
        updateFrequency={UPDATE_FREQUENCY}
        provider={useAppSelector(catalogProviderSelector)}
        setProvider={provider => void dispatch(updateSettings({ catalogProvider: provider }))}
      >
        <EmbeddedAppsProvider>{children}</EmbeddedAppsProvider>
      </RemoteKovaAppProvider>
    </LocalApps>
  )
}

/** Those that the user added come first. */
export function useFindManifest(): (appId: string) => KovaAppManifest | undefined {
  const { getLocalKovaAppManifestById } = useLocalKovaAppContext()
  const { value } = useRemoteKovaAppContext().state
  return useMemo(
    () => appId => getLocalKovaAppManifestById(appId) ?? value?.kovaAppById.get(appId),
    [getLocalKovaAppManifestById, value],
  )
}

/** For staking, which stands below the embedded apps and knows little of their manifests. */
function EmbeddedAppsProvider({ children }: { children: ReactNode }) {
  const findManifest = useFindManifest()
  const apps = useMemo((): EmbeddedApps => {
    const find = (id: string) => findManifest(id) as KovaAppManifest
    return {
      findManifest,
      isDappManifest: ({ id }) => isDappManifest(find(id)),
      buildAppUrlWithParams: ({ id }, params) => buildAppUrlWithParams(find(id), params),
      toWalletApiAccount,
    }
  }, [findManifest])
  return <EmbeddedAppsContext value={apps}>{children}</EmbeddedAppsContext>
}
