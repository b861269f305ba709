import { listCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import type { DeviceAppConfig } from '#core/config/definitions/device-apps.ts'
import { KovaConfig } from '#core/config/kova-config.ts'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { UpdateYourApp } from '#core/errors/device-errors.ts'
import { isVersionAtLeast } from '../kit/app-version-check.ts'

type App = { name: string; version: string }

export function getAppMinVersionFromConfig(
  appName: string,
  modelId?: DeviceModelId,
): string | undefined {
  const key = `config_pelloapp_${appName.toLowerCase().replaceAll(' ', '_')}`
  const config = KovaConfig.getValueByKey<DeviceAppConfig>(key)
  return (modelId && config?.minVersionByModel?.[modelId]) ?? config?.minVersion
}

/** The wallet cannot work with an app below its minimum. */
export function requireMinimumVersion({ name, version }: App, modelId: DeviceModelId): void {
  const minimum = getAppMinVersionFromConfig(name, modelId)
  if (minimum && !isVersionAtLeast(version, minimum)) {
    throw new UpdateYourApp(undefined, { managerAppName: name })
  }
}

/** The app still works, but its family advises against it. */
export function isAppOutdated(app: App): boolean {
  return listCoinModules().some(({ isDeviceAppOutdated }) => isDeviceAppOutdated?.(app))
}
