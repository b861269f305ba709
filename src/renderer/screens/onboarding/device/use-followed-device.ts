import { useEffect, useState } from 'react'
import type { OnboardingStep } from '#device/commands/secure-element-flags.ts'
import type { OnboardingState } from '#device/tasks/onboarding-state.ts'
import { type Device, getCurrentDevice } from '#renderer/shell/store/devices.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { keepOnboardingMemory, readOnboardingMemory } from '../container/onboarding-memory.ts'
import { useOnboardingStatePolling } from './use-onboarding-state-polling.ts'

const PERIOD = 1000

export type FollowedDevice = {
  device: Device | null
  isLocked: boolean
  /** Null while nothing is known of it: not every device tells. */
  state: OnboardingState | null
  step: OnboardingStep | undefined
  /** The wallet saw how it got its recovery phrase, or sees it without one. */
  wasNew: boolean
  /** Whether to leave the device to an action, which shows by itself what is in its way. */
  isReady: boolean
}

/** The connected device during its set-up. It is left alone once an action needs it for itself. */
export function useFollowedDevice({ isNeeded }: { isNeeded: boolean }): FollowedDevice {
  const device = useAppSelector(getCurrentDevice)
  const [witnessed, setWitnessed] = useState(() => readOnboardingMemory().witnessedModelId)
  const [isReady, setReady] = useState(false)
  const polled = useOnboardingStatePolling({
    device,
    pollingPeriodMs: PERIOD,
    stopPolling: isNeeded && isReady,
  })
  const state = device?.deviceId === polled.readFrom ? polled.onboardingState : null
  const isTelling = !polled.lockedDevice && !polled.allowedError && !polled.fatalError

  const isNowReady = state?.isOnboarded === true || !device || !isTelling
  if (isNowReady !== isReady) setReady(isNowReady)
  const isWitnessed = state?.isOnboarded === true && polled.wasNew
  if (device && isWitnessed && witnessed !== device.modelId) setWitnessed(device.modelId)
  useEffect(() => keepOnboardingMemory({ witnessedModelId: witnessed }), [witnessed])

  return {
    device,
    isLocked: polled.lockedDevice,
    state,
    step: isTelling ? state?.currentOnboardingStep : undefined,
    wasNew: (state !== null && polled.wasNew) || witnessed === device?.modelId,
    isReady: isNowReady,
  }
}
