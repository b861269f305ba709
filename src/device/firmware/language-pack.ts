import type { Observable } from 'rxjs'
import type { DeviceLanguage } from '#core/device-models/device-languages.ts'
import { reachDashboard } from '../connect-app/dashboard.ts'
import { type DeviceStepEvent, runDeviceJob } from '../connect-app/device-job.ts'
import type { ManagedDevice } from '../manager/managed-device.ts'
import { ManagerApiClient } from '../manager/manager-api.ts'
import { runOnSecureChannel } from '../manager/secure-channel.ts'

export type LanguageInstallEvent = DeviceStepEvent | { type: 'progress'; progress: number }

/** Labels of the languages that a device can have with its firmware. */
export async function getAvailableLanguagesDevice(device: ManagedDevice): Promise<string[]> {
  const packages = await new ManagerApiClient().listLanguagePackages(device)
  return [...new Set([...packages.map(({ language }) => language), 'english'])]
}

/** Completes when the device speaks the language. The device asks its user for consent. */
export function installDeviceLanguage(
  language: DeviceLanguage,
  deviceId = '',
): Observable<LanguageInstallEvent> {
  return runDeviceJob<LanguageInstallEvent>({ deviceId }, async tools => {
    const device = await reachDashboard(tools)
    const { transport, emit, follow } = tools
    const input = { language }
    await follow(
      runOnSecureChannel({ task: 'install-language', input, device, transport }),
      event => event.type !== 'result' && emit(event),
    )
  })
}
