import { type ReactNode, useEffect, useMemo, useState } from 'react'
import { preloadImages } from '#design/wallet/device-pictures/preload-images.ts'
import { OnboardingContext } from './onboarding-context.ts'
import {
  forgetOnboarding,
  keepOnboardingMemory,
  readOnboardingMemory,
} from './onboarding-memory.ts'

/** What all pages below "/onboarding" share, also those with a route of their own. */
export function OnboardingFrame({ children }: { children: ReactNode }) {
  const [deviceModelId, setModelId] = useState(() => readOnboardingMemory().deviceModelId)
  const state = useMemo(
    () => ({
      deviceModelId,
      setDeviceModelId: (modelId: NonNullable<typeof deviceModelId>) => {
        // It may be another device, also one of the same model.
        forgetOnboarding()
        keepOnboardingMemory({ deviceModelId: modelId })
        setModelId(modelId)
      },
    }),
    [deviceModelId],
  )
  useEffect(() => void preloadImages(), [])
  return (
    <OnboardingContext value={state}>
      <div className="min-h-full animate-fade-in bg-base text-base">{children}</div>
    </OnboardingContext>
  )
}
