import { isErrorNamed } from '#core/errors/typed-error.ts'
import { isHttpError } from '#core/network/network-errors.ts'
import type { EnsureAppReadyState } from './app-ready-state.ts'

type RetryableType = 'UserRefusedOnDevice' | 'DeviceLocked' | 'DeviceBusy'
type Retryable = { type: RetryableType } | { type: 'Error'; error: unknown }
type Final = Exclude<EnsureAppReadyState, { type: RetryableType }>
type Explained = Exclude<Final['type'], 'Error' | 'DeviceOutOfStorageSpace'>
type Known = { type: RetryableType } | Extract<Final, { type: Explained }>

const stateByError: Record<string, Known> = {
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
  return state.type === 'Error' ? isServiceAway(state.error) : retryable.includes(state.type)
}

const isServiceAway = (error: unknown) =>
  isHttpError(error) || isErrorNamed(error, 'ManagerServiceFailed')
