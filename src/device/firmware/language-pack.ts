import type { Observable } from 'rxjs'
import type { DeviceLanguage } from '#core/device-models/device-languages.ts'
import { reachDashboard } from '../connect-app/dashboard.ts'
import { type DeviceActionHook, useDeviceEvents } from '../connect-app/device-action-hook.ts'
import { type DeviceStepEvent, runDeviceJob } from '../connect-app/device-job.ts'
import {
  type DeviceProgress,
  initialProgress,
  reduceDeviceEvents,
} from '../connect-app/device-progress.ts'
import type { ManagedDevice } from '../manager/managed-device.ts'
import { ManagerApiClient } from '../manager/manager-api.ts'
import { runOnSecureChannel } from '../manager/secure-channel.ts'

export type LanguageInstallEvent =
  | DeviceStepEvent
  /** The device asks whether it shall speak the language. */
  | { type: 'language-requested' }
  | { type: 'progress'; progress: number }
  | { type: 'installed'; language: DeviceLanguage }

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
    let questions = 0
    const channel = runOnSecureChannel({ task: 'install-language', input, device, transport })
    await follow(channel, event => {
      if (event.type === 'result') return
      // The first question is whether the manager may come in.
      const isForLanguage = event.type === 'device-permission-requested' && ++questions > 1
      emit(isForLanguage ? { type: 'language-requested' } : event)
    })
    emit({ type: 'installed', language })
  })
}

type State = DeviceProgress & {
  languageRequested: boolean
  installedLanguage: DeviceLanguage | null
}

export const installLanguageAction: DeviceActionHook<
  { language: DeviceLanguage },
  State & { onRetry(): void },
  { installedLanguage: DeviceLanguage }
> = {
  useHook: (device, { language }) =>
    useDeviceEvents({
      device,
      name: 'install-language',
      job: language,
      run: ({ deviceId }) => installDeviceLanguage(language, deviceId),
      initial,
      reduce,
    }),
  mapResult: ({ installedLanguage }) => installedLanguage && { installedLanguage },
}

const initial: State = { ...initialProgress, languageRequested: false, installedLanguage: null }

const reduce = reduceDeviceEvents<State, LanguageInstallEvent>(initial, {
  'device-permission-granted': () => ({ isLoading: true, languageRequested: false }),
  'language-requested': () => ({ languageRequested: true }),
  progress: () => ({ isLoading: true }),
  installed: ({ language }) => ({ installedLanguage: language }),
})
