import satisfies from 'semver/functions/satisfies.js'
import { isWebAddress, webviewGuard } from '#core/browser/web-view-guard.ts'
import type { KovaAppManifest } from '../types/kova-app-manifest.ts'

type AppInput = string | number | boolean
export type AppInputs = Record<string, AppInput | readonly AppInput[] | undefined>

/** Whether the app reaches the wallet as the page of an EVM chain does, and not through the wallet API. */
export function isDappManifest(manifest: Pick<KovaAppManifest, 'dapp' | 'apiVersion'>): boolean {
  return manifest.dapp !== undefined && isOfToday(manifest)
}

/** Whether the app speaks the wallet API of today, and not only the one before. */
export function isOfToday({ apiVersion }: Pick<KovaAppManifest, 'apiVersion'>): boolean {
  return apiVersion !== '' && satisfies('2.0.0', apiVersion)
}

export function pickByManifestType<Value>(
  forDapps: Value,
  forOthers: Value,
  manifest: Pick<KovaAppManifest, 'dapp' | 'apiVersion'>,
): Value {
  return isDappManifest(manifest) ? forDapps : forOthers
}

/** The address that the web view loads. Nothing when the manifest has none. */
export function buildAppUrlWithParams(
  { url, params }: Pick<KovaAppManifest, 'url' | 'params'>,
  inputs: AppInputs = {},
): string | undefined {
  const address = [params?.dappUrl ?? params?.dappURL, url].find(isAddress)
  if (!address) return undefined
  const page = new URL(address)
  for (const [name, value] of Object.entries(inputs)) {
    const values = value === undefined ? [] : [value].flat()
    for (const one of values) page.searchParams.append(name, String(one))
  }
  return page.href
}

/** A frame runs a "javascript:" address as the page around it. */
function isAddress(value: unknown): value is string {
  return typeof value === 'string' && isWebAddress(value)
}

/**
 * The app at another address, which comes from a link or a route. It would get the app's rights, so
 * it has to be one of the app's own; otherwise the app opens where it always does.
 */
export function applyCustomDappUrl(manifest: KovaAppManifest, customUrl?: string): KovaAppManifest {
  if (!customUrl || !mayRunAs(manifest, customUrl)) return manifest
  const { dappUrl: _, dappURL: __, ...params } = manifest.params ?? {}
  return { ...manifest, url: customUrl, params }
}

/** Whether what stands at an address may speak for the app. */
export function mayRunAs({ domains }: Pick<KovaAppManifest, 'domains'>, url: string): boolean {
  return webviewGuard(url, domains)
}
