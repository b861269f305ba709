import { type DeviceModelId, getDeviceModel } from '#core/device-models/device-model.ts'

/** Without the maker's word before it, for sentences. */
export function getShortProductName(modelId: DeviceModelId): string {
  return getDeviceModel(modelId).productName.replace(/^Taliso\s+/, '')
}
