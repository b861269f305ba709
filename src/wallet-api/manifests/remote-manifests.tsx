import { createContext, type ReactNode, useCallback, useContext, useMemo } from 'react'
import { getEnv } from '#core/env/env.ts'
import { log } from '#core/log/log.ts'
import { tryPausedServices } from '#core/network/service-pauses.ts'
import { type KovaAppManifest, listedManifestSchema } from '../types/kova-app-manifest.ts'
import { fetchKovaAppManifests } from './fetch-manifests.ts'
import { type PolledValue, usePolledValue } from './polled-value.ts'

export type CatalogueParameters = {
  platform: KovaAppManifest['platforms'][number]
  allowDebugApps: boolean
  allowExperimentalApps: boolean
  /** Of the wallet. */
  zvxVersion: string
  lang: string
}

type AppsById = ReadonlyMap<string, KovaAppManifest>
type Catalogue = {
  kovaAppById: AppsById
  /** Those that this wallet and its settings offer. */
  kovaAppFilteredById: AppsById
}

type RemoteApps = {
  state: PolledValue<Catalogue>
  updateManifests(): Promise<void>
  /** "production", or the address of another list. */
  provider: string
  setProvider(provider: string): void
}

const RemoteKovaAppContext = createContext<RemoteApps>({
  state: { isLoading: false, value: undefined, error: undefined },
  async updateManifests() {},
  provider: 'production',
  setProvider() {},
})

type Props = Pick<RemoteApps, 'provider' | 'setProvider'> & {
  children: ReactNode
  parameters: CatalogueParameters
  /** Milliseconds. */
  updateFrequency: number
}

/** Keeps the list of embedded apps up to date. */
export function RemoteKovaAppProvider(props: Props) {
  const { children, parameters, updateFrequency, provider, setProvider } = props
  const { platform, allowDebugApps, allowExperimentalApps, zvxVersion, lang } = parameters
  const read = useCallback(
    () =>
      readCatalogue(provider, {
        platform,
        allowDebugApps,
        allowExperimentalApps,
        zvxVersion,
        lang,
      }),
    [provider, platform, allowDebugApps, allowExperimentalApps, zvxVersion, lang],
  )
  const [state, update] = usePolledValue(read, updateFrequency)
  const updateManifests = useCallback(() => {
    tryPausedServices()
    return update()
  }, [update])
  const value = useMemo(
    () => ({ state, updateManifests, provider, setProvider }),
    [state, updateManifests, provider, setProvider],
  )
  return <RemoteKovaAppContext value={value}>{children}</RemoteKovaAppContext>
}

export function useRemoteKovaAppContext(): RemoteApps {
  return useContext(RemoteKovaAppContext)
}

export function useRemoteKovaAppManifest(id: string | undefined): KovaAppManifest | undefined {
  const { value } = useRemoteKovaAppContext().state
  return id === undefined
    ? undefined
    : (value?.kovaAppFilteredById.get(id) ?? value?.kovaAppById.get(id))
}

async function readCatalogue(
  provider: string,
  parameters: CatalogueParameters,
): Promise<Catalogue> {
  const url = provider === 'production' ? getEnv('KOVA_MANIFEST_API') : provider
  if (!url && !getEnv('MOCK')) return sortApps([], parameters)
  return sortApps(await fetchKovaAppManifests(url, parameters), parameters)
}

function sortApps(manifests: unknown[], parameters: CatalogueParameters): Catalogue {
  const apps = manifests.flatMap(manifest => {
    const { data, error } = listedManifestSchema.safeParse(manifest)
    if (error) log('kova-app/manifest', 'left out, since it is not valid', { error: error.message })
    return data ?? []
  })
  const offered = apps.filter(app => isOffered(app, parameters))
  return { kovaAppById: byId(apps), kovaAppFilteredById: byId(offered) }
}

function isOffered({ platforms, branch }: KovaAppManifest, parameters: CatalogueParameters) {
  if (branch === 'debug' && !parameters.allowDebugApps) return false
  if (branch === 'experimental' && !parameters.allowExperimentalApps) return false
  return platforms.includes(parameters.platform)
}

function byId(apps: KovaAppManifest[]): AppsById {
  return new Map(apps.map(app => [app.id, app]))
}
