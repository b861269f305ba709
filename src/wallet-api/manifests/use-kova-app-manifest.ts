import { useMemo } from 'react'
import type { KovaAppManifest } from '../types/kova-app-manifest.ts'
import { applyCustomDappUrl } from './app-url.ts'
import { useLocalKovaAppManifest } from './local-manifests.tsx'
import { useRemoteKovaAppManifest } from './remote-manifests.tsx'

/** An app that the user added goes before one of the catalogue. */
export function useKovaAppManifest(
  appId: string | undefined,
  customDappUrl?: string,
): KovaAppManifest | undefined {
  const local = useLocalKovaAppManifest(appId)
  const remote = useRemoteKovaAppManifest(appId)
  const manifest = local ?? remote
  return useMemo(
    () => manifest && applyCustomDappUrl(manifest, customDappUrl),
    [manifest, customDappUrl],
  )
}
