import { unverifiedHardware } from './unverified-hardware.ts'

export const DEVICE_MODEL_IDS = [
  'umbra',
  'pelloA',
  'pelloB',
  'pelloC',
  'tavro',
  'mirel',
  'kyra',
] as const
export type DeviceModelId = (typeof DEVICE_MODEL_IDS)[number]

/** Named members, for callers that compare with one model. */
export const DeviceModelId = Object.fromEntries(DEVICE_MODEL_IDS.map(id => [id, id])) as {
  readonly [Id in DeviceModelId]: Id
}

export type DeviceModel = {
  id: DeviceModelId
  /** The maker's word first; no-break spaces keep the name on one line. */
  productName: string
  /** The high byte of the USB product id while the system or an app runs. */
  usbProduct: number
  /** The whole USB product id while the bootloader runs. */
  bootloaderProductId: number
  /** Storage for the system, apps, languages and the lock-screen picture, in bytes. */
  memorySize: number
  /** Apps take whole blocks of so many bytes. */
  getBlockSize(firmwareVersion: string): number
}

const models: Record<DeviceModelId, DeviceModel> = {
  umbra: describe('umbra', 'Umbra'),
  pelloA: describe('pelloA', 'Pello A'),
  pelloB: describe('pelloB', 'Pello B'),
  pelloC: describe('pelloC', 'Pello C'),
  tavro: describe('tavro', 'Tavro'),
  mirel: describe('mirel', 'Mirel'),
  kyra: describe('kyra', 'Kyra'),
}

function describe(id: DeviceModelId, name: string): DeviceModel {
  const { blockSize, ...hardware } = unverifiedHardware[id]
  return {
    id,
    productName: `Taliso ${name}`.replaceAll(' ', '\u00a0'),
    ...hardware,
    getBlockSize: () => blockSize,
  }
}

export function isDeviceModelId(value: unknown): value is DeviceModelId {
  return DEVICE_MODEL_IDS.includes(value as DeviceModelId)
}

/** For what an address or an older version names. */
export function deviceModelIdOr(value: unknown, fallback: DeviceModelId): DeviceModelId {
  return isDeviceModelId(value) ? value : fallback
}

export function getDeviceModel(id: DeviceModelId): DeviceModel {
  return models[id]
}

/** The model behind a USB product id, whatever runs on the device. */
export function findDeviceModelByProductId(productId: number): DeviceModel | undefined {
  return Object.values(models).find(
    ({ usbProduct, bootloaderProductId }) =>
      productId === bootloaderProductId || productId >> 8 === usbProduct,
  )
}

/** The device kit knows no `umbra` and treats it as the model that it resembles most. */
export const kitDeviceModelMap: Record<DeviceModelId, Exclude<DeviceModelId, 'umbra'>> = {
  umbra: 'pelloC',
  pelloA: 'pelloA',
  pelloB: 'pelloB',
  pelloC: 'pelloC',
  tavro: 'tavro',
  mirel: 'mirel',
  kyra: 'kyra',
}

const touchscreenModels: readonly DeviceModelId[] = ['tavro', 'mirel', 'kyra']

export function isSyncOnboardingSupported(id: DeviceModelId): boolean {
  return touchscreenModels.includes(id)
}

export function isDeviceNameChangeSupported(id: DeviceModelId): boolean {
  return touchscreenModels.includes(id)
}
