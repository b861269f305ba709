import type { DeviceModelId } from '#core/device-models/device-model.ts'

export const getCompanionPath = (modelId: DeviceModelId) => `/onboarding/sync/manual/${modelId}`

/** Its route state may carry `seedConfiguration`. */
export const COMPLETION = '/onboarding/sync/completion'
