import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { EnsureAppReadyState } from './app-ready-state.ts'

type RetryableType = 'UserRefusedOnDevice' | 'DeviceLocked' | 'DeviceBusy'
type Retryable = { type: RetryableType }
type Final = Exclude<EnsureAppReadyState, Retryable>
type Explained = Exclude<Final['type'], 'Error' | 'DeviceOutOfStorageSpace'> | RetryableType

const stateByError: Record<string, Retryable | Extract<Final, { type: Explained }>> = {
  UserRefusedOnDevice: { type: 'UserRefusedOnDevice' },
  UserRefusedAllowManager: { type: 'UserRefusedOnDevice' },
  UserRefusedAddress: { type: 'UserRefusedOnDevice' },
  LockedDeviceError: { type: 'DeviceLocked' },
  TransportRaceCondition: { type: 'DeviceBusy' },
  LatestFirmwareVersionRequired: { type: 'UnsupportedFirmwareVersion' },
  FirmwareOrAppUpdateRequired: { type: 'UnsupportedFirmwareVersion' },
  NoSuchAppOnProvider: { type: 'UnsupportedApplication' },
  UnsupportedFeatureError: { type: 'UnsupportedFeature' },
  DeviceNotOnboarded: { type: 'DeviceNotOnboarded' },
  FirmwareNotRecognized: { type: 'InvalidProvider' },
}
const retryable: string[] = ['UserRefusedOnDevice', 'DeviceLocked', 'DeviceBusy']

/** Why the device did not become ready, as the state that tells the user what to do. */
export function explainFailure(error: unknown): Retryable | Final {
  if (isErrorNamed(error, 'ManagerNotEnoughSpace')) {
    const { managerAppName = '' } = error as { managerAppName?: string }
    return { type: 'DeviceOutOfStorageSpace', appNames: [managerAppName] }
  }
  const known = Object.entries(stateByError).find(([name]) => isErrorNamed(error, name))
  return known?.[1] ?? { type: 'Error', error }
}

export function isRetryable(state: Retryable | EnsureAppReadyState): state is Retryable {
  return retryable.includes(state.type)
}
