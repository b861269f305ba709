import { useEffect, useEffectEvent } from 'react'
import { isOfToday } from '#wallet-api/manifests/app-url.ts'
import {
  type PlatformTracking,
  platformTracking,
} from '#wallet-api/platform-v1/platform-tracking.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import type { AppState } from './app-state.ts'

/** Analytics hear of it for apps of the older interface only. */
export function reportLoading(manifest: KovaAppManifest, event: keyof PlatformTracking): void {
  if (!isOfToday(manifest)) platformTracking[event](manifest)
}

export function useLoadReports(manifest: KovaAppManifest, { isReady, end }: AppState): void {
  const report = useEffectEvent((event: keyof PlatformTracking) => reportLoading(manifest, event))
  const result = isReady ? 'platformLoadSuccess' : 'platformLoad'
  const event = end === 'unavailable' ? 'platformLoadFail' : result
  useEffect(() => report(event), [event])
}
