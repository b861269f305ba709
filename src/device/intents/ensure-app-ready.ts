import { distinctUntilChanged, type Observable } from 'rxjs'
import { createEventStream, type EventStreamTools } from '#core/async/event-stream.ts'
import {
  type AddressVerificationTarget,
  type Derivation,
  matchDerivedAddress,
} from '../connect-app/app-request.ts'
import type { ConnectAppEvent } from '../connect-app/connect-app-event.ts'
import { type DeviceFlow, findDeprecation } from '../connect-app/deprecation.ts'
import { runDeviceJob } from '../connect-app/device-job.ts'
import { prepareApp } from '../connect-app/prepare-app.ts'
import type { DeviceManagementKit } from '../kit/device-management-kit.ts'
import { ConnectionError } from '../transports/connection-errors.ts'
import { explainFailure, isRetryable } from './app-ready-failures.ts'
import type { EnsureAppReadyState } from './app-ready-state.ts'

/** What must be ready on the device before an intent's job runs. */
export type DeviceInitializationInput = {
  /** The system's own name asks for the dashboard. */
  appName: string
  dependencies: string[]
  requireLatestFirmware: boolean
  requiresDerivation?: Derivation
  /** The device is the wrong one when it derives none of these addresses. */
  expectedAccount?: AddressVerificationTarget
  deprecation?: { flow: DeviceFlow; currencyName: string }
}

export type DeviceInitializerConfig = {
  allowNonOnboardedDevice?: boolean
  allowPartialDependencies?: boolean
}

type Request = {
  dmk: DeviceManagementKit
  sessionId: string
  input: DeviceInitializationInput
  config?: DeviceInitializerConfig
}
type Tools = EventStreamTools<EnsureAppReadyState>

/** Makes the device of an open session ready, and leaves the session open. */
export function ensureAppReady(request: Request): Observable<EnsureAppReadyState> {
  return createEventStream<EnsureAppReadyState>(async tools => {
    const { emit } = tools
    if (!(await passDeprecation(request, tools))) return
    while (true) {
      emit(loading)
      const outcome = await prepare(request, tools).catch(explainFailure)
      if (!isRetryable(outcome)) return emit(outcome)
      await new Promise<void>(retry => emit({ ...outcome, retry }))
    }
  }).pipe(distinctUntilChanged())
}

/** Resolves to true when the device still does what the user wants, who may have been warned. */
async function passDeprecation({ input, ...session }: Request, { emit }: Tools): Promise<boolean> {
  const device = findDevice(session)
  const decision = device && input.deprecation && findDeprecation(input.deprecation, device.modelId)
  if (!decision) return true
  if (decision.screenSequence.includes('error')) {
    emit({ type: 'DeviceDeprecatedBlocking', decision })
    return false
  }
  await new Promise<void>(onContinue =>
    emit({ type: 'DeviceDeprecatedNonBlocking', decision, onContinue }),
  )
  return true
}

async function prepare(
  { input, config = {}, ...session }: Request,
  { emit, follow }: Tools,
): Promise<EnsureAppReadyState> {
  const device = findDevice(session)
  if (!device) throw new ConnectionError('DeviceSessionNotFound')
  const { allowNonOnboardedDevice = false, allowPartialDependencies = false } = config
  const events = runDeviceJob<ConnectAppEvent>({ deviceId: device.id }, tools =>
    prepareApp(
      tools,
      { ...input, allowPartialDependencies, skipAppInstallIfNotFound: false },
      {
        allowNonOnboardedDevice,
        onOutdatedApp: appName =>
          new Promise(onContinue => emit({ type: 'OutdatedAppWarning', appName, onContinue })),
      },
    ),
  )
  const opened = await follow(events, event => emit(prompts[event.type] ?? loading))
  if (opened.type !== 'opened') throw new Error('The device did not become ready')
  const match = matchDerivedAddress(input.expectedAccount, opened.derivedAddress)
  if (match.status === 'mismatch') return { type: 'WrongDeviceForAccount' }
  return { type: 'Success', context: { currentAppName: opened.app.name } }
}

function findDevice({ dmk, sessionId }: Pick<Request, 'dmk' | 'sessionId'>) {
  return dmk.listConnectedDevices().find(device => device.sessionId === sessionId)
}

const loading: EnsureAppReadyState = { type: 'Loading' }

const prompts: Partial<Record<ConnectAppEvent['type'], EnsureAppReadyState>> = {
  lockedDevice: { type: 'UnlockDevice' },
  'ask-open-app': { type: 'ConfirmOpenApp' },
  'device-permission-requested': { type: 'AllowSecureConnection' },
  'installing-app': { type: 'InstallingApp' },
}
