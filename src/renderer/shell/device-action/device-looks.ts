import { type DeviceModelId, getDeviceModel } from '#core/device-models/device-model.ts'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import { Devices, Kyra, Mirel, Pello, Tavro } from '#design/norva/icons/icon-set.tsx'

const pictures: Partial<Record<string, Icon>> = {
  tavro: Tavro,
  mirel: Mirel,
  kyra: Kyra,
  pelloA: Pello,
  pelloB: Pello,
  pelloC: Pello,
  umbra: Pello,
}

export function getDeviceModelPicture(modelId: string): Icon {
  return pictures[modelId] ?? Devices
}

/** Without the maker's word. Stored devices may be of a model that this version does not know. */
export function getDeviceProductName(modelId: string): string {
  const { productName = '' } = getDeviceModel(modelId as DeviceModelId) ?? {}
  return productName.replace('Taliso', '').trimStart() || modelId
}
