import { useCallback, useEffect, useState } from 'react'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import {
  keepOnboardingMemory,
  readOnboardingMemory,
} from '#renderer/screens/onboarding/container/onboarding-memory.ts'
import { getCompanionPath } from '../companion-pages.ts'
import type { CompanionMemory } from './find-step.ts'

/** What the device does not tell. It outlives the window. */
export function useCompanionMemory(modelId: DeviceModelId) {
  const [memory, setMemory] = useState<CompanionMemory>(() => {
    const { deviceModelId, companion } = readOnboardingMemory()
    return deviceModelId === modelId ? companion : {}
  })
  useEffect(() => {
    const path = getCompanionPath(modelId)
    keepOnboardingMemory({ deviceModelId: modelId, path, companion: memory })
  }, [modelId, memory])

  return {
    memory,
    keep: useCallback(
      (change: CompanionMemory) => setMemory(before => ({ ...before, ...change })),
      [],
    ),
    /** With a device that has just left its box. */
    startAfresh: useCallback(() => setMemory({}), []),
  }
}
