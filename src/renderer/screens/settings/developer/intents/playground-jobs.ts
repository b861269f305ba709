import { concat, ignoreElements, type Observable, timer } from 'rxjs'
import { createSignerEth } from '#coins/evm/device-app/kit/signer-eth.ts'
import { createEventStream } from '#core/async/event-stream.ts'
import type { Derivation } from '#device/connect-app/app-request.ts'
import { deriveAddress } from '#device/connect-app/prepare-app.ts'
import { DmkTransportAdapter } from '#device/device-access/kit-adapter.ts'
import { getDeviceInfo } from '#device/device-access/os-requests.ts'
import type {
  DeviceActionStatus,
  UserInteractionRequired,
} from '#device/device-actions/device-action.ts'
import type { DeviceExtractedContext } from '#device/intents/app-ready-state.ts'
import type { DeviceIntentDefinition } from '#device/intents/device-intent.ts'
import { uninstallAppStep } from '#device/manager/install-app.ts'

type Job<Input, State> = DeviceIntentDefinition<Input, State>['job']

/** Milliseconds. */
const TICK = 1000
const LAST_STATE_STAYS = 3000

export type TimerState = { type: 'tick'; count: number; total: number }

export const runTimer: Job<{ tickCount: number }, TimerState> = ({ input: { tickCount } }) =>
  createEventStream<TimerState>(async ({ emit, follow }) => {
    for (let count = 1; count <= tickCount; count++) {
      await follow(timer(TICK))
      emit({ type: 'tick', count, total: tickCount })
    }
  })

type Failed<Type extends string> = { type: Type; error: unknown }
type Interaction = { userInteraction?: UserInteractionRequired }

export type CompatibilityState =
  { type: 'gotTransport' | 'deriving' } | { type: 'completed'; address: string } | Failed<'failed'>

/** Derives an address in the way of the older bridges, over the kit's session. */
export const deriveOverOlderTransport: Job<Derivation, CompatibilityState> = ({
  deviceConnectionResult: { dmk, sessionId },
  input,
}) =>
  staying(
    createEventStream<CompatibilityState>(async ({ emit }) => {
      const transport = new DmkTransportAdapter(dmk, sessionId)
      emit({ type: 'gotTransport' })
      try {
        emit({ type: 'deriving' })
        const address = await deriveAddress(transport, input)
        if (!address) throw new Error(`Nothing derives addresses of ${input.currencyId}`)
        emit({ type: 'completed', address })
      } catch (error) {
        emit({ type: 'failed', error })
      } finally {
        await transport.close()
      }
    }),
  )

export type SignerState =
  | ({ type: 'deriving'; daStatus: DeviceActionStatus } & Interaction)
  | { type: 'derived'; address: string }
  | Failed<'failed'>

export const deriveWithSigner: Job<{ derivationPath: string }, SignerState> = ({
  deviceConnectionResult,
  input: { derivationPath },
}) =>
  staying(
    createEventStream<SignerState>(async ({ emit, follow }) => {
      const end = new AbortController()
      const signer = createSignerEth({ ...deviceConnectionResult, signal: end.signal })
      const { observable } = signer.getAddress(derivationPath, { skipOpenApp: true })
      try {
        await follow(observable, state => {
          if (state.status === 'Pending') {
            const userInteraction = state.intermediateValue.requiredUserInteraction
            emit({ type: 'deriving', daStatus: state.status, userInteraction })
          }
          if (state.status === 'Completed') emit({ type: 'derived', address: state.output.address })
          if (state.status === 'Error') emit({ type: 'failed', error: state.error })
        })
      } catch (error) {
        emit({ type: 'failed', error })
      } finally {
        end.abort()
      }
    }),
  )

export type UninstallState =
  | { type: 'promptUninstall'; confirm(): void; skip(): void }
  | ({ type: 'uninstalling' } & Interaction)
  | { type: 'uninstallSuccess' }
  | Failed<'uninstallFailed'>

export const uninstallApp: Job<{ appName: string }, UninstallState> = ({
  deviceConnectionResult: { dmk, sessionId },
  input: { appName },
}) =>
  createEventStream<UninstallState>(async ({ emit, follow }) => {
    const isWanted = await new Promise<boolean>(choose =>
      emit({
        type: 'promptUninstall',
        confirm: () => choose(true),
        skip: () => choose(false),
      }),
    )
    if (!isWanted) return
    const transport = new DmkTransportAdapter(dmk, sessionId)
    try {
      emit({ type: 'uninstalling' })
      const device = await getDeviceInfo(transport)
      const onAllowRequested = () =>
        emit({ type: 'uninstalling', userInteraction: 'AllowSecureConnection' })
      await follow(uninstallAppStep({ transport, device, onAllowRequested }, appName))
      emit({ type: 'uninstallSuccess' })
    } catch (error) {
      emit({ type: 'uninstallFailed', error })
    } finally {
      await transport.close()
    }
    await follow(timer(LAST_STATE_STAYS))
  })

export type EchoState = {
  type: 'contextReceived'
  deviceExtractedContext: DeviceExtractedContext
}

/** Tells what a job knows of the device. */
export const echoContext: Job<undefined, EchoState> = ({ deviceExtractedContext }) =>
  createEventStream<EchoState>(async ({ emit }) =>
    emit({ type: 'contextReceived', deviceExtractedContext }),
  )

function staying<State>(states: Observable<State>): Observable<State> {
  return concat(states, timer(LAST_STATE_STAYS).pipe(ignoreElements()))
}
