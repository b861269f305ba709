import { type Observable, Subscription } from 'rxjs'
import { toError } from '#core/errors/typed-error.ts'
import type { DeviceTarget } from '#device/connect-app/device-job.ts'
import { getOnboardingStatePolling, type OnboardingState } from '#device/tasks/onboarding-state.ts'
import {
  checkSoftware,
  releaseDevice,
} from '#renderer/screens/sync-onboarding/companion/software-check/check-software.ts'
import type { MachineEvent, StateName } from './machine.ts'

export type MachineConfig = {
  /** Otherwise the machine goes on to the set-up at once. */
  checksSoftware: boolean
  /** "device": what the device and the service say. */
  update: 'device' | 'offer' | 'none'
}

type Send = (event: MachineEvent) => void

const POLLING = { pollingPeriodMs: 1000 }
/** So many failed readings in a row, and the device counts as gone. */
const MOST_FAILURES = 3

const isReady = ({ isOnboarded, currentOnboardingStep }: OnboardingState) =>
  isOnboarded && ['Ready', 'WelcomeScreen1'].includes(currentOnboardingStep)

/** Does what the machine's state is for. Once it is stopped, it tells nothing more. */
export function startService(
  state: StateName,
  target: DeviceTarget,
  config: MachineConfig,
  send: Send,
): () => void {
  const running = new Subscription()
  const fail = (thrown: unknown) => send({ type: 'FAILED', error: toError(thrown) })
  const follow = <Event>(
    events: Observable<Event>,
    next: (event: Event) => void,
    end?: () => void,
  ) => running.add(events.subscribe({ next, error: fail, ...(end && { complete: end }) }))

  if (state === 'checks.reading') running.add(followDevice(target, 'DEVICE_STATE_READ', send))
  if (state === 'checks.software') {
    if (!config.checksSoftware) send({ type: 'NO_UPDATE' })
    else {
      follow(checkSoftware(target, undefined), event => {
        if (event.type === 'genuine') send({ type: 'GENUINE' })
        if (event.type !== 'checked') return
        const { deviceInfo, firmware, isUpdateUnfinished } = event.offers
        const isOffered =
          config.update === 'offer' ||
          (config.update === 'device' && (firmware !== null || isUpdateUnfinished))
        send(isOffered ? { type: 'UPDATE_OFFERED', deviceInfo, firmware } : { type: 'NO_UPDATE' })
      })
    }
  }
  // Whoever quits in the middle of the checks leaves a device that waits for their end.
  if (state === 'checks.releasing' || state === 'done') {
    follow(
      releaseDevice(target),
      () => {},
      () => send({ type: 'RELEASED' }),
    )
  }
  if (state === 'setup') running.add(followDevice(target, 'STEP_CHANGED', send))
  return () => running.unsubscribe()
}

/** Tells how far the set-up is, whenever that has changed. */
function followDevice(
  target: DeviceTarget,
  type: 'DEVICE_STATE_READ' | 'STEP_CHANGED',
  send: Send,
): Subscription {
  let last = ''
  let failures = 0
  let wasLocked = false
  return getOnboardingStatePolling({ ...target, ...POLLING }).subscribe({
    next({ onboardingState: state, lockedDevice }) {
      if (lockedDevice !== wasLocked) send({ type: lockedDevice ? 'LOCKED' : 'UNLOCKED' })
      wasLocked = lockedDevice
      failures = state || lockedDevice ? 0 : failures + 1
      if (failures === MOST_FAILURES) send({ type: 'TRANSPORT_LOST' })
      if (!state || JSON.stringify(state) === last) return
      last = JSON.stringify(state)
      send({ type: isReady(state) ? 'READY' : type, state })
    },
    error: thrown => send({ type: 'DEVICE_STATE_UNREADABLE', error: toError(thrown) }),
  })
}
