import { useCallback, useMemo } from 'react'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import { useDiscoverState } from '../manifests/discover-state.tsx'

const LONGEST_LIST = 20

export type RecentlyUsed = { manifest: KovaAppManifest; usedAt: Date }

export function useRecentlyUsed(apps: KovaAppManifest[]) {
  const { state, setState } = useDiscoverState()
  const data = useMemo(
    () =>
      state.recentlyUsed.flatMap(({ id, usedAt }): RecentlyUsed[] => {
        const manifest = apps.find(app => app.id === id)
        return manifest ? [{ manifest, usedAt: new Date(usedAt) }] : []
      }),
    [apps, state.recentlyUsed],
  )
  return { data, clear: () => setState(state => ({ ...state, recentlyUsed: [] })) }
}

export function useRememberUse(): (appId: string) => void {
  const { setState } = useDiscoverState()
  return useCallback(
    id =>
      setState(state => {
        const others = state.recentlyUsed.filter(app => app.id !== id)
        const recentlyUsed = [{ id, usedAt: new Date().toISOString() }, ...others]
        return { ...state, recentlyUsed: recentlyUsed.slice(0, LONGEST_LIST) }
      }),
    [setState],
  )
}
