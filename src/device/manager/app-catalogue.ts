import { isCurrencySupported } from '#core/coin-modules/supported-currencies.ts'
import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { getEnv } from '#core/env/env.ts'
import type { CatalogueApp } from './manager-protocol.ts'

export type AppCatalogueEntry = CatalogueApp

export function isAppCurrencySupported({ currencyId }: Pick<AppCatalogueEntry, 'currencyId'>) {
  const currency = currencyId ? findCryptoCurrencyById(currencyId) : undefined
  return currency !== undefined && isCurrencySupported(currency)
}

export function getIconUrl(icon: string): string {
  const name = icon === 'bitcoin_testnet' ? 'bitcoin' : icon
  return `${getEnv('ASSET_CDN_URL')}/icons/${encodeURIComponent(name)}.png`
}

type ByName = Record<string, Pick<AppCatalogueEntry, 'name' | 'dependencies'>>

/** What the app needs, and what that needs, each before whoever needs it; the app comes last. */
export function withDependencies(name: string, appByName: ByName): string[] {
  const seen = new Set<string>()
  const inOrder: string[] = []
  const visit = (app: string) => {
    if (seen.has(app)) return
    seen.add(app)
    for (const dependency of appByName[app]?.dependencies ?? []) visit(dependency)
    inOrder.push(app)
  }
  visit(name)
  return inOrder
}

/** The installed apps that stop working without this one, and then the app itself. */
export function withDependents(name: string, installed: string[], appByName: ByName): string[] {
  return installed
    .filter(other => withDependencies(other, appByName).includes(name))
    .toSorted((a, b) => depth(b, appByName) - depth(a, appByName))
}

const depth = (name: string, appByName: ByName) => withDependencies(name, appByName).length
