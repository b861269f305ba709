import { type AppInputs, buildAppUrlWithParams, mayRunAs } from '#wallet-api/manifests/app-url.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import { reportGoToUrlRejected } from './domain-check-reports.ts'

/**
 * Where an app opens. The input `goToURL` names another page of it: that may come from a link, so it
 * has to be the app's own.
 */
export function getStartAddress(
  manifest: KovaAppManifest,
  { goToURL, ...inputs }: AppInputs = {},
): string | undefined {
  if (typeof goToURL === 'string') {
    if (mayRunAs(manifest, goToURL)) return goToURL
    reportGoToUrlRejected(manifest.id, goToURL)
  }
  return buildAppUrlWithParams(manifest, inputs)
}
