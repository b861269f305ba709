import { type Observable, retry, throwError, timer } from 'rxjs'
import { createEventStream } from '#core/async/event-stream.ts'
import { type DeviceLanguage, findDeviceLanguage } from '#core/device-models/device-languages.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'
import { reachDashboard } from '#device/connect-app/dashboard.ts'
import {
  type DeviceStepEvent,
  type DeviceTarget,
  runDeviceJob,
} from '#device/connect-app/device-job.ts'
import type { DeviceInfo } from '#device/device-access/os-requests.ts'
import { isDisconnectError } from '#device/device-access/transport-errors.ts'
import { getDeviceMode } from '#device/firmware/device-restart.ts'
import { getAvailableLanguagesDevice } from '#device/firmware/language-pack.ts'
import { getLatestFirmwareForDeviceInfo } from '#device/manager/manager-api.ts'
import type { FirmwareUpdate } from '#device/manager/manager-protocol.ts'
import { checkGenuine } from '#device/tasks/genuine-check.ts'
import {
  type EarlyCheckToggle,
  toggleOnboardingEarlyCheckAction,
} from '#device/tasks/toggle-early-check.ts'

export type SoftwareCheckEvent =
  | DeviceStepEvent
  /** The service has proven that the device is the maker's own. */
  | { type: 'genuine' }
  | { type: 'checked'; offers: SoftwareOffers }

export type SoftwareOffers = {
  deviceInfo: DeviceInfo
  /** Null also for a device in the middle of an update. */
  firmware: FirmwareUpdate | null
  isUpdateUnfinished: boolean
  /** The device could speak the language of the app and does not. */
  canSpeakLanguage: boolean
}

/** A device without a recovery phrase waits meanwhile, until `releaseDevice`. */
export function checkSoftware(
  target: DeviceTarget,
  language: DeviceLanguage | undefined,
): Observable<SoftwareCheckEvent> {
  return createEventStream<SoftwareCheckEvent>(async ({ emit, follow }) => {
    const deviceInfo = await follow(readDevice(target, emit))
    const offers = {
      deviceInfo,
      firmware: null,
      isUpdateUnfinished: false,
      canSpeakLanguage: false,
    }
    if (getDeviceMode(deviceInfo) !== 'system') {
      return emit({ type: 'checked', offers: { ...offers, isUpdateUnfinished: true } })
    }
    if (!deviceInfo.onboarded) await follow(toggleEarlyCheck(target, 'enter'))
    await follow(checkGenuine(target), emit)
    emit({
      type: 'checked',
      offers: {
        ...offers,
        firmware: await getLatestFirmwareForDeviceInfo(deviceInfo),
        canSpeakLanguage: await canSpeak(deviceInfo, language),
      },
    })
  }).pipe(waitForDevice())
}

/** The user goes on with the set-up on the device. */
export const releaseDevice = (target: DeviceTarget): Observable<never> =>
  toggleEarlyCheck(target, 'exit').pipe(waitForDevice())

const RETRY_INTERVAL = 1000

/** Whoever pulls the plug sees by other signs that it is out. */
const waitForDevice = <Event>() =>
  retry<Event>({
    delay: error =>
      isDisconnectError(error) || isErrorNamed(error, 'CantOpenDevice')
        ? timer(RETRY_INTERVAL)
        : throwError(() => error),
  })

function readDevice(
  target: DeviceTarget,
  tell: (event: DeviceStepEvent) => void,
): Observable<DeviceInfo> {
  return runDeviceJob<DeviceInfo>(target, async ({ emit, ...tools }) =>
    emit(await reachDashboard({ ...tools, emit: tell })),
  )
}

/** A device that refuses has left its first steps already: it needs no waiting and no release. */
function toggleEarlyCheck(target: DeviceTarget, toggleType: EarlyCheckToggle) {
  return createEventStream<never>(async ({ follow }) => {
    const { error } = await follow(toggleOnboardingEarlyCheckAction({ ...target, toggleType }))
    if (error?.type === 'SharedError') {
      throw Object.assign(new Error(error.message), { name: error.name })
    }
  })
}

async function canSpeak(deviceInfo: DeviceInfo, language: DeviceLanguage | undefined) {
  if (!language || findDeviceLanguage(deviceInfo.languageId) === language) return false
  try {
    return (await getAvailableLanguagesDevice(deviceInfo)).includes(language)
  } catch (error) {
    log('companion', 'the languages of the device are not known', error)
    return false // the manager offers them later
  }
}
