import { listCryptoCurrencies } from '#core/currencies/crypto-currencies.ts'
import { type DeviceApp, refuseEverything } from './device/device-app.ts'
import { keyRingApp } from './device/key-ring/key-ring-app.ts'
import type { SandboxFamily } from './family.ts'

/** An app of these families takes its code from the one named here. */
const libraries: Record<string, string> = { evm: 'Ethereum' }

/** All apps with something to do, and one that only opens for every other currency of the wallet. */
export function listApps(families: SandboxFamily[]): DeviceApp[] {
  const apps = new Map([[keyRingApp.name, keyRingApp]])
  for (const app of families.flatMap(family => family.apps ?? [])) apps.set(app.name, app)
  for (const { managerAppName: name, id: currencyId, family } of listCryptoCurrencies()) {
    if (apps.has(name)) continue
    const dependencies = libraries[family] ? [libraries[family]] : []
    apps.set(name, { name, version: '1.0.0', currencyId, dependencies, open: refuseEverything })
  }
  return [...apps.values()]
}
