import { z } from 'zod'
import { DEVICE_MODEL_IDS } from '#core/device-models/device-model.ts'
import { log } from '#core/log/log.ts'
import { OnboardingUseCase } from '#design/wallet/device-pictures/onboarding-use-case.ts'

const KEY = 'onboarding'

const schema = z.object({
  deviceModelId: z.enum(DEVICE_MODEL_IDS).nullable(),
  useCase: z.enum(Object.values(OnboardingUseCase)).nullable(),
  /** Of the tutorial. */
  path: z.string().startsWith('/onboarding/').nullable(),
  /** The wallet saw how a device of this model got its recovery phrase. */
  witnessedModelId: z.enum(DEVICE_MODEL_IDS).nullable().default(null),
  /** Of the set-up beside a touchscreen device. */
  companion: z
    .object({
      /** The wallet saw how the device got its recovery phrase, or the user says that they made it. */
      isKnown: z.boolean(),
      /** The device was found genuine: before it had a recovery phrase, or afterwards. */
      check: z.enum(['early', 'late']),
      /** The way to the recovery phrase, for analytics. */
      seedConfiguration: z.string(),
      /** The user has been through these steps. */
      isCardDone: z.boolean(),
      isSyncDone: z.boolean(),
      areAppsDone: z.boolean(),
    })
    .partial()
    .default({}),
})

/** How far somebody has come. It outlives the window, so that they find back to where they were. */
export type OnboardingMemory = z.infer<typeof schema>

const nothing: OnboardingMemory = {
  deviceModelId: null,
  useCase: null,
  path: null,
  witnessedModelId: null,
  companion: {},
}

export function readOnboardingMemory(): OnboardingMemory {
  const text = localStorage.getItem(KEY)
  if (text === null) return nothing
  try {
    return schema.parse(JSON.parse(text))
  } catch (error) {
    log('onboarding', 'what was kept cannot be read', error)
    return nothing
  }
}

export function keepOnboardingMemory(change: Partial<OnboardingMemory>): void {
  localStorage.setItem(KEY, JSON.stringify({ ...readOnboardingMemory(), ...change }))
}

export function forgetOnboarding(): void {
  localStorage.removeItem(KEY)
}
