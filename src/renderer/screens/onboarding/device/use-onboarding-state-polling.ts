import { useEffect, useEffectEvent, useReducer } from 'react'
import { stableStringify } from '#core/encoding/stable-json.ts'
import type { OnboardingStep } from '#device/commands/secure-element-flags.ts'
import {
  getOnboardingStatePolling as defaultPolling,
  type OnboardingPollingResult,
  type OnboardingState,
  OnboardingStatePollingError,
} from '#device/tasks/onboarding-state.ts'
import { doubtAllAddresses } from '#renderer/shell/store/accounts/doubtful-addresses.slice.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

type Input = {
  getOnboardingStatePolling?: typeof defaultPolling
  device: Device | null
  /** In milliseconds. */
  pollingPeriodMs: number
  stopPolling?: boolean
  /** Failures that end nothing. */
  allowedErrorChecks?: ((error: Error) => boolean)[]
}

type State = {
  /** As last read, also while a failure passes. */
  onboardingState: OnboardingState | null
  /** Whose state it is: for a moment, that of the device that was there before. */
  readFrom: string | null
  /** Since that device was plugged in, the wallet has seen it without a recovery phrase. */
  wasNew: boolean
  allowedError: Error | null
  /** It ended the polling, until the device or another input changes. */
  fatalError: Error | null
  lockedDevice: boolean
}

const initial: State = {
  onboardingState: null,
  readFrom: null,
  wasNew: false,
  allowedError: null,
  fatalError: null,
  lockedDevice: false,
}

type Event =
  { result: OnboardingPollingResult; deviceId: string } | { failure: unknown } | { reset: true }

/** How far the connected device is with its own set-up. */
export function useOnboardingStatePolling(input: Input): State & { resetStates(): void } {
  const { device, pollingPeriodMs, stopPolling = false, allowedErrorChecks = [] } = input
  const { getOnboardingStatePolling = defaultPolling } = input
  const [state, tell] = useReducer(reduce, initial)
  const readChecks = useEffectEvent(() => allowedErrorChecks)
  const deviceId = device?.deviceId
  const deviceName = device?.deviceName ?? null
  useDoubtsWithNewWords(state.onboardingState?.currentOnboardingStep)

  useEffect(() => {
    if (deviceId === undefined || stopPolling) return
    const polling = getOnboardingStatePolling({
      deviceId,
      deviceName,
      pollingPeriodMs,
      allowedErrorChecks: readChecks(),
    }).subscribe({
      next: result => result && tell({ result, deviceId }),
      error: failure => tell({ failure }),
    })
    return () => polling.unsubscribe()
  }, [deviceId, deviceName, pollingPeriodMs, stopPolling, getOnboardingStatePolling])

  return { ...state, resetStates: () => tell({ reset: true }) }
}

/** The keys of all accounts that the wallet has may be gone with the old words. */
function useDoubtsWithNewWords(step: OnboardingStep | undefined): void {
  const dispatch = useAppDispatch()
  const hasNewWords = step !== undefined && newWordSteps.includes(step)
  useEffect(() => {
    if (hasNewWords) dispatch(doubtAllAddresses())
  }, [hasNewWords, dispatch])
}

const newWordSteps: readonly OnboardingStep[] = [
  'NewDevice',
  'NewDeviceConfirming',
  'SafetyWarning',
]

/** What says the same as before stays the same object. */
function reduce(before: State, event: Event): State {
  if ('reset' in event) return initial
  if ('failure' in event) {
    return {
      ...before,
      allowedError: null,
      lockedDevice: false,
      fatalError: toPollingError(event.failure),
    }
  }
  const { onboardingState, allowedError, lockedDevice } = event.result
  const isSameError = before.allowedError?.name === allowedError?.name
  const isSameState = stableStringify(before.onboardingState) === stableStringify(onboardingState)
  const passing = {
    fatalError: null,
    lockedDevice,
    allowedError: isSameError ? before.allowedError : allowedError,
  }
  if (allowedError || !onboardingState) return { ...before, ...passing }
  const { deviceId: readFrom } = event
  return {
    ...passing,
    onboardingState: isSameState ? before.onboardingState : onboardingState,
    readFrom,
    wasNew: !onboardingState.isOnboarded || (before.wasNew && before.readFrom === readFrom),
  }
}

function toPollingError(failure: unknown): Error {
  if (failure instanceof Error) return failure
  const { name = failure, message } = Object(failure) as { name?: unknown; message?: unknown }
  return new OnboardingStatePollingError(`Error from: ${name} ${message}`)
}
