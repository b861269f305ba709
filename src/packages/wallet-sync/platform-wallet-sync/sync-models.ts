import type { DeviceModelId } from '#core/device-models/device-model.ts'

/** UNVERIFIED. The oldest models, for which there is no key-ring app. */
const modelsWithoutSync: readonly DeviceModelId[] = ['umbra', 'pelloA']

export function isWalletSyncSupported(modelId: DeviceModelId | undefined): boolean {
  return modelId !== undefined && !modelsWithoutSync.includes(modelId)
}
