import type { DeprecationDecision } from '../connect-app/deprecation.ts'
import { getErrorKind } from './error-kind.ts'

export type DeviceExtractedContext = { currentAppName: string }

type Continue = { onContinue(): void }
type Retry = { retry(): void }

/** What a screen shows while a device is made ready for an intent. */
export type EnsureAppReadyState =
  // Progress
  | { type: 'Loading' }
  | { type: 'InstallingApp' }
  // The user has to do something on the device
  | { type: 'UnlockDevice' }
  | { type: 'AllowSecureConnection' }
  | { type: 'ConfirmOpenApp' }
  // The user may go on
  | ({ type: 'DeviceDeprecatedNonBlocking'; decision: DeprecationDecision } & Continue)
  | ({ type: 'OutdatedAppWarning'; appName: string } & Continue)
  // The user may try again
  | ({ type: 'UserRefusedOnDevice' } & Retry)
  | ({ type: 'DeviceLocked' } & Retry)
  | ({ type: 'DeviceBusy' } & Retry)
  // The device cannot do it as it is
  | { type: 'UnsupportedFirmwareVersion' }
  | { type: 'UnsupportedApplication' }
  | { type: 'UnsupportedFeature' }
  | { type: 'DeviceDeprecatedBlocking'; decision: DeprecationDecision }
  | { type: 'WrongDeviceForAccount' }
  | { type: 'DeviceOutOfStorageSpace'; appNames: string[] }
  | { type: 'DeviceNotOnboarded' }
  | { type: 'InvalidProvider' }
  // The end, unless a service was away
  | ({ type: 'Error'; error: unknown } & Partial<Retry>)
  | { type: 'Success'; context: DeviceExtractedContext }

const noFailure: EnsureAppReadyState['type'][] = [
  'Loading',
  'InstallingApp',
  'UnlockDevice',
  'AllowSecureConnection',
  'ConfirmOpenApp',
  'DeviceDeprecatedNonBlocking',
  'OutdatedAppWarning',
  'Success',
]

/** For reports. A failure that the user can mend at once does not count as one. */
export function classifyEnsureAppReadyFailure<Extra extends object>(
  state: EnsureAppReadyState,
  extra?: Extra,
) {
  if (noFailure.includes(state.type)) return undefined
  const isError = state.type === 'Error'
  return {
    failureType: isError ? 'ConnectAppError' : state.type,
    countsAsFailure: !('retry' in state),
    ...(isError && { subError: getErrorKind(state.error) }),
    ...extra,
  }
}
