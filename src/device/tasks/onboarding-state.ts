import { catchError, from, map, type Observable, of, repeat, throwError, timeout } from 'rxjs'
import { defineError, isErrorNamed, toError } from '#core/errors/typed-error.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { ApduParser } from '../apdu/apdu-parser.ts'
import { dashboardInstructions } from '../commands/os-instructions.ts'
import { type OsVersion, readOsVersion } from '../commands/os-version.ts'
import type { OnboardingStep } from '../commands/secure-element-flags.ts'
import type { DeviceTarget } from '../connect-app/device-job.ts'
import { isDisconnectError } from '../device-access/transport-errors.ts'
import { withDevice } from '../device-access/with-device.ts'

/** What the user has done with the backup card. */
export type RecoveryKeyStatus = 'None' | 'Ready' | 'Rejected' | 'Unknown'

/** How far a device is with its own set-up. */
export type OnboardingState = {
  isOnboarded: boolean
  isInRecoveryMode: boolean
  managerAllowed: boolean
  currentOnboardingStep: OnboardingStep
  recoveryKeyStatus: RecoveryKeyStatus
  /** Of the recovery phrase that the user is writing down or typing in, counted from 0. */
  seedWordIndex: number
  seedPhraseWordCount?: 12 | 18 | 24
}

export type OnboardingPollingResult = {
  onboardingState: OnboardingState | null
  /** A failure that may pass by itself: the polling goes on. */
  allowedError: Error | null
  lockedDevice: boolean
}

type PollingOptions = DeviceTarget & {
  pollingPeriodMs: number
  /** How long each round waits for a device that is not there. */
  transportAbortTimeoutMs?: number
  /** How long each round may take as a whole. */
  safeGuardTimeoutMs?: number
  /** Further failures that end nothing. */
  allowedErrorChecks?: ((error: Error) => boolean)[]
}

export const OnboardingStatePollingError = defineError('OnboardingStatePollingError')

/** Reads the state again and again, until its subscriber leaves or a failure will not pass. */
export function getOnboardingStatePolling({
  deviceId,
  deviceName,
  pollingPeriodMs,
  transportAbortTimeoutMs = pollingPeriodMs - 100,
  safeGuardTimeoutMs = 10 * pollingPeriodMs,
  allowedErrorChecks = [],
}: PollingOptions): Observable<OnboardingPollingResult> {
  const options = {
    openTimeoutMs: transportAbortTimeoutMs,
    matchDeviceByName: deviceName ?? undefined,
  }
  return withDevice(
    deviceId,
    options,
  )(transport => from(readOnboardingState(transport))).pipe(
    timeout(safeGuardTimeoutMs),
    map(onboardingState => ({ onboardingState, allowedError: null, lockedDevice: false })),
    catchError(thrown => {
      const error = toError(thrown)
      const isAllowed = mayPass(error) || allowedErrorChecks.some(check => check(error))
      if (!isAllowed) return throwError(() => error)
      const lockedDevice = isErrorNamed(error, 'LockedDeviceError')
      return of({ onboardingState: null, allowedError: error, lockedDevice })
    }),
    repeat({ delay: pollingPeriodMs }),
  )
}

const passingErrors = [
  'TimeoutError',
  'CantOpenDevice',
  'DisconnectedDevice',
  'TransportRaceCondition',
  'TransportStatusError',
  'LockedDeviceError',
]

function mayPass(error: Error): boolean {
  return isErrorNamed(error, ...passingErrors) || isDisconnectError(error)
}

async function readOnboardingState(transport: DeviceTransport): Promise<OnboardingState> {
  const { cla, ins, p1, p2 } = dashboardInstructions.getOsVersion
  const reply = await transport.send(cla, ins, p1, p2)
  const os = parseOsVersion(reply.slice(0, -2))
  if (os.isBootloader) {
    throw new OnboardingStatePollingError('Device in bootloader during the polling')
  }
  const flags = os.secureElementFlags
  return {
    isOnboarded: flags.isOnboarded,
    isInRecoveryMode: flags.isInRecoveryMode,
    managerAllowed: flags.isSecureConnectionAllowed,
    // Afterwards the device no longer keeps its step in order.
    currentOnboardingStep: flags.isOnboarded ? 'Ready' : flags.onboardingState,
    recoveryKeyStatus: recoveryKeyStatuses[os.recoverState & 0x0f] ?? 'Unknown',
    seedWordIndex: flags.currentWordIndex,
    seedPhraseWordCount: flags.numberOfWords,
  }
}

/** By the code that the device reports. All but the first are not verified against real devices. */
const recoveryKeyStatuses: RecoveryKeyStatus[] = ['None', 'Ready', 'Rejected']

function parseOsVersion(data: Uint8Array): OsVersion {
  try {
    return readOsVersion(new ApduParser({ data }))
  } catch (thrown) {
    const { name, message } = toError(thrown)
    throw new OnboardingStatePollingError(
      `SyncOnboarding: Unknown error while extracting the onboarding state ${name}: ${message}`,
    )
  }
}
