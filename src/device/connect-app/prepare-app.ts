import { loadCoinModulePart } from '#core/coin-modules/coin-module-registry.ts'
import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import {
  DeviceNotOnboarded,
  FirmwareOrAppUpdateRequired,
  LatestFirmwareVersionRequired,
} from '#core/errors/device-errors.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { isDashboardName } from '../commands/app-and-version.ts'
import type { DmkTransportAdapter } from '../device-access/kit-adapter.ts'
import { getLatestFirmwareForDeviceInfo } from '../manager/manager-api.ts'
import type { AppCommandParams, Derivation } from './app-request.ts'
import type { AppVersion, ConnectAppEvent } from './connect-app-event.ts'
import { getRunningApp, reachDashboard } from './dashboard.ts'
import { type DeviceJobTools, getOpenDevice } from './device-job.ts'
import { installMissingApps } from './install-missing-apps.ts'
import { isAppOutdated, requireMinimumVersion } from './minimum-versions.ts'
import { AppNotInstalled, openApp } from './open-app.ts'

export type PreparationRules = {
  allowNonOnboardedDevice: boolean
  /** Resolves when the user goes on with the old app. */
  onOutdatedApp(appName: string): Promise<void>
}

type Tools = DeviceJobTools<ConnectAppEvent>

/** Makes the device ready for whoever works with the app next, or throws what is in the way. */
export async function prepareApp(
  tools: Tools,
  request: AppCommandParams,
  rules: PreparationRules,
): Promise<void> {
  if (!(await isStillReady(tools, request))) await prepareSystem(tools, request, rules)
  const app = await openOrInstall(tools, request)
  requireMinimumVersion(app, getOpenDevice(tools.transport).modelId)
  if (isAppOutdated(app)) await rules.onOutdatedApp(app.name)
  const derivedAddress =
    request.requiresDerivation && (await deriveAddress(tools.transport, request.requiresDerivation))
  lastReady = describeReadiness(tools.transport, request)
  tools.emit({ type: 'opened', app, derivedAddress })
}

async function prepareSystem(
  tools: Tools,
  request: AppCommandParams,
  { allowNonOnboardedDevice }: PreparationRules,
): Promise<void> {
  const device = await reachDashboard(tools)
  if (device.isBootloader || device.isOSU) throw new FirmwareOrAppUpdateRequired()
  if (!device.onboarded && !allowNonOnboardedDevice) throw new DeviceNotOnboarded()
  if (request.requireLatestFirmware && (await getLatestFirmwareForDeviceInfo(device))) {
    throw new LatestFirmwareVersionRequired()
  }
  const others = listOtherApps(request)
  if (others.length > 0) await installMissingApps(tools, device, others, request)
}

function listOtherApps({ appName, dependencies }: AppCommandParams): string[] {
  return dependencies.filter(name => name !== appName)
}

async function openOrInstall(tools: Tools, request: AppCommandParams): Promise<AppVersion> {
  const { appName } = request
  try {
    return toAppVersion(await openApp(tools, appName))
  } catch (error) {
    if (!isErrorNamed(error, 'AppNotInstalled')) throw error
  }
  if (request.skipAppInstallIfNotFound) {
    throw new AppNotInstalled(undefined, { appNames: [appName] })
  }
  tools.emit({ type: 'app-missing' })
  await installMissingApps(tools, await reachDashboard(tools), [appName], {
    ...request,
    allowPartialDependencies: false,
  })
  return toAppVersion(await openApp(tools, appName))
}

const toAppVersion = ({ name, version }: AppVersion): AppVersion => ({ name, version })

export async function deriveAddress(
  transport: DmkTransportAdapter,
  { currencyId, ...derivation }: Derivation,
): Promise<string | undefined> {
  const currency = getCryptoCurrencyById(currencyId)
  const setup = await loadCoinModulePart(getCurrencyFamily(currency), 'loadSetup')
  const request = { ...derivation, currency, verify: false, skipAppOpen: true }
  return (await setup?.resolver(transport, request))?.address
}

/** What was last made ready. A second look would close the app and ask the user to open it again. */
let lastReady = ''

async function isStillReady(tools: Tools, request: AppCommandParams): Promise<boolean> {
  const running = await getRunningApp(tools)
  if (running?.name !== request.appName || isDashboardName(running.name)) return false
  const needsDashboard = request.requireLatestFirmware || listOtherApps(request).length > 0
  return !needsDashboard || lastReady === describeReadiness(tools.transport, request)
}

function describeReadiness(transport: DmkTransportAdapter, request: AppCommandParams): string {
  const { appName, dependencies, requireLatestFirmware } = request
  return JSON.stringify([getOpenDevice(transport).id, appName, dependencies, requireLatestFirmware])
}
