import { useContext, useEffect, useEffectEvent, useState } from 'react'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { useWalletSyncEntryPoint } from '#design/host/host.ts'
import type { OnboardingState } from '#device/tasks/onboarding-state.ts'
import { useOnboardingStatePolling } from '#renderer/screens/onboarding/device/use-onboarding-state-polling.ts'
import { DrawerContext } from '#renderer/shell/drawer/drawer.ts'
import { type Device, getCurrentDevice } from '#renderer/shell/store/devices.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { SyncOnboardingTroubleshootingDrawer } from '../layout/sync-onboarding-troubleshooting-drawer.tsx'
import { type SoftwareCheck, useSoftwareCheck } from '../software-check/use-software-check.ts'
import {
  type CompanionMemory,
  findSeedConfiguration,
  findStep,
  isBeforeSetUp,
  isRecoveryPhraseDone,
} from './find-step.ts'
import type { SyncOnboardingStepKey } from './step-order.ts'
import { useCompanionMemory } from './use-companion-memory.ts'

const POLLING_PERIOD = 1000

export type Companion = {
  device: Device | null
  /** As last read; null before that. */
  state: OnboardingState | null
  /** Not known before the device has told its state, nor while nobody knows whose it is. */
  stepKey: SyncOnboardingStepKey | undefined
  isLocked: boolean
  /** The set-up waits for a device that is away or does not answer. */
  isLost: boolean
  /** The device has a recovery phrase, and the wallet does not know whose. */
  isStrange: boolean
  check: SoftwareCheck
  hasSyncStep: boolean
  memory: CompanionMemory
  keep(change: CompanionMemory): void
}

/** Follows a touchscreen device through its set-up and on to its first account. */
export function useCompanion(modelId: DeviceModelId): Companion {
  const current = useAppSelector(getCurrentDevice)
  const device = current?.modelId === modelId ? current : null
  const { memory, keep, startAfresh } = useCompanionMemory(modelId)
  const hasSyncStep = useHasSyncStep()
  const [isSetUp, setSetUp] = useState(false)
  const [isCheckWanted, setCheckWanted] = useState(false)

  // What a drawer does on the device needs it for itself.
  const { open, Component } = useContext(DrawerContext).state
  const isDrawerOpen = open && Component !== SyncOnboardingTroubleshootingDrawer
  const check = useSoftwareCheck({
    device,
    isWanted: isCheckWanted,
    isInUse: isDrawerOpen,
    onGenuine: () => keep({ check: isSetUp ? 'late' : 'early' }),
  })
  const isCheckOver = check.phase.name === 'over'
  const isBusy = check.isRunning || isDrawerOpen
  const polled = useOnboardingStatePolling({
    device,
    pollingPeriodMs: POLLING_PERIOD,
    stopPolling: isSetUp || isBusy,
  })
  const { onboardingState, wasNew, lockedDevice, allowedError, fatalError } = polled
  const state = onboardingState
  // A bootloader and an open app tell no state. The check leaves the app and finds an update.
  const isMute =
    fatalError !== null || (!state && isErrorNamed(allowedError, 'TransportStatusError'))
  const stepKey = state ? findStep({ state, memory, hasSyncStep, isCheckOver }) : undefined
  const isStrange = state?.isOnboarded === true && !memory.isKnown && !wasNew

  const isNowSetUp = state !== null && !isStrange && isRecoveryPhraseDone(state, memory)
  if (isNowSetUp !== isSetUp) setSetUp(isNowSetUp)
  const isNowCheckWanted = isMute || (stepKey === 'Check' && !isStrange)
  if (isNowCheckWanted !== isCheckWanted) setCheckWanted(isNowCheckWanted)

  const learn = useEffectEvent((state: OnboardingState) => {
    if (isStrange) return
    if (isBeforeSetUp(state) && !isCheckOver) return startAfresh()
    if (state.isOnboarded && wasNew) keep({ isKnown: true })
    const seedConfiguration = findSeedConfiguration(state)
    const isNews = !state.isOnboarded || !memory.seedConfiguration
    if (seedConfiguration && isNews) keep({ seedConfiguration })
  })
  useEffect(() => {
    if (state) learn(state)
  }, [state])

  const isSilent = !isSetUp && !isBusy && allowedError !== null && !lockedDevice
  const isNeeded = !isSetUp || isCheckWanted
  return {
    device,
    state,
    stepKey: isMute ? 'Check' : isStrange ? undefined : stepKey,
    isLocked: lockedDevice || (check.phase.name === 'checking' && check.phase.isLocked === true),
    isLost: isNeeded && !isStrange && !isDrawerOpen && (!device || isSilent),
    isStrange,
    check,
    hasSyncStep,
    memory,
    keep,
  }
}

/** Stays as it was at first: once the sync is on, nothing offers it any more. */
function useHasSyncStep(): boolean {
  const { shouldDisplayEntryPoint } = useWalletSyncEntryPoint({
    entryPoint: 'onboarding',
    needEligibleDevice: true,
    onboardingNewDevice: true,
  })
  return useState(shouldDisplayEntryPoint)[0]
}
