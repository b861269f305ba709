import Fuse from 'fuse.js'
import { useMemo, useState } from 'react'
import { useLocation } from 'react-router'
import { useLocalKovaAppContext } from '#wallet-api/manifests/local-manifests.tsx'
import { PLATFORM_CONSTANTS } from '#wallet-api/manifests/platform-constants.ts'
import { useRemoteKovaAppContext } from '#wallet-api/manifests/remote-manifests.tsx'
import { useManifestCategories } from '#wallet-api/manifests/use-manifest-categories.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import { useRecentlyUsed } from './use-recently-used.ts'

const noApps: KovaAppManifest[] = []

export function useCatalogue() {
  const { category } = (useLocation().state ?? {}) as { category?: string }
  const { state: localApps } = useLocalKovaAppContext()
  const { state, updateManifests } = useRemoteKovaAppContext()
  const offered = useMemo(
    () => [...(state.value?.kovaAppFilteredById.values() ?? noApps)],
    [state.value],
  )
  // Some apps are only for those who know of them.
  const listed = useMemo(() => offered.filter(app => app.visibility === 'complete'), [offered])
  const { categories, manifestsByCategories, selected, setSelected } = useManifestCategories(
    listed,
    category,
  )
  const [input, onChange] = useState('')
  const found = useMemo(() => findApps(offered, input), [offered, input])

  return {
    localApps,
    listed,
    recentlyUsed: useRecentlyUsed(offered),
    categories: { all: categories, selected, setSelected },
    search: {
      input,
      onChange,
      isSearching: state.isLoading && !state.value,
      result: input ? found : (manifestsByCategories.get(selected) ?? listed),
    },
    hasFailed: state.error !== undefined && !state.value,
    retry: () => void updateManifests(),
  }
}

export type Catalogue = ReturnType<typeof useCatalogue>

function findApps(apps: KovaAppManifest[], text: string): KovaAppManifest[] {
  const { keys, threshold } = PLATFORM_CONSTANTS.SEARCH_OPTIONS
  const searchable = apps.filter(({ visibility }) => visibility !== 'deep')
  return new Fuse(searchable, { keys: [...keys], threshold })
    .search(text.trim())
    .map(({ item }) => item)
}
