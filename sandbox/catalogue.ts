import { listCryptoCurrencies } from '#core/currencies/crypto-currencies.ts'
import { type DeviceApp, refuseEverything } from './device/device-app.ts'
import type { SandboxFamily } from './family.ts'

/** The families' apps, and one that only opens for every other currency that the wallet knows. */
export function listApps(families: SandboxFamily[]): DeviceApp[] {
  const apps = new Map<string, DeviceApp>()
  for (const app of families.flatMap(family => family.apps ?? [])) apps.set(app.name, app)
  for (const { managerAppName: name, id } of listCryptoCurrencies())
    if (!apps.has(name))
      apps.set(name, { name, version: '1.0.0', currencyId: id, open: refuseEverything })
  return [...apps.values()]
}
