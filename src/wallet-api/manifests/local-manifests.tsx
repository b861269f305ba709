import { createContext, type ReactNode, useContext, useEffect, useMemo } from 'react'
import type { KovaAppManifest } from '../types/kova-app-manifest.ts'
import type { DiscoverState } from './discover-state.ts'

type LocalApps = {
  state: KovaAppManifest[]
  /** Takes the place of one with the same id. */
  addLocalManifest(manifest: KovaAppManifest): void
  removeLocalManifestById(id: string): void
  getLocalKovaAppManifestById(id: string): KovaAppManifest | undefined
}

/** Where they are kept. */
type LocalAppsDb = readonly [
  manifests: KovaAppManifest[] | undefined,
  setState: (update: (state: DiscoverState) => DiscoverState) => void,
]

const noApps: KovaAppManifest[] = []

const LocalKovaAppContext = createContext<LocalApps>({
  state: noApps,
  addLocalManifest() {},
  removeLocalManifestById() {},
  getLocalKovaAppManifestById: () => undefined,
})

/** Gives the wallet the manifests of apps that are still being developed. */
export function LocalKovaAppProvider({ children, db }: { children: ReactNode; db: LocalAppsDb }) {
  return <LocalKovaAppContext value={useLocalKovaAppDb(db)}>{children}</LocalKovaAppContext>
}

export function useLocalKovaAppContext(): LocalApps {
  return useContext(LocalKovaAppContext)
}

export function useLocalKovaAppManifest(id: string | undefined): KovaAppManifest | undefined {
  const { getLocalKovaAppManifestById } = useLocalKovaAppContext()
  return id === undefined ? undefined : getLocalKovaAppManifestById(id)
}

export function useLocalKovaAppDb([manifests, setState]: LocalAppsDb): LocalApps {
  useEffect(() => {
    if (!manifests) setState(state => ({ ...state, localKovaApp: [] }))
  }, [manifests, setState])

  return useMemo(() => {
    const state = manifests ?? noApps
    const change = (edit: (apps: KovaAppManifest[]) => KovaAppManifest[]) =>
      setState(state => ({ ...state, localKovaApp: edit(state.localKovaApp ?? []) }))
    const without = (apps: KovaAppManifest[], id: string) => apps.filter(app => app.id !== id)
    return {
      state,
      addLocalManifest: manifest => change(apps => [...without(apps, manifest.id), manifest]),
      removeLocalManifestById: id => change(apps => without(apps, id)),
      getLocalKovaAppManifestById: id => state.find(app => app.id === id),
    }
  }, [manifests, setState])
}
