import { useMemo, useState } from 'react'
import type { KovaAppManifest } from '../types/kova-app-manifest.ts'

const ALL = 'all'

/** Sorts apps into their categories, in the order in which these first appear behind "all". */
export function useManifestCategories(manifests: KovaAppManifest[], initialCategory = ALL) {
  const [selected, setSelected] = useState(initialCategory)
  const manifestsByCategories = useMemo(() => groupByCategory(manifests), [manifests])
  return {
    categories: useMemo(() => [...manifestsByCategories.keys()], [manifestsByCategories]),
    manifestsByCategories,
    selected,
    setSelected,
    reset: () => setSelected(ALL),
  }
}

function groupByCategory(manifests: KovaAppManifest[]): Map<string, KovaAppManifest[]> {
  const groups = new Map([[ALL, [...manifests]]])
  for (const manifest of manifests) {
    for (const category of manifest.categories) {
      groups.set(category, [...(groups.get(category) ?? []), manifest])
    }
  }
  return groups
}
