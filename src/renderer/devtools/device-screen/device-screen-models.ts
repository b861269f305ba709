import { DeviceModelId, getDeviceModel, isDeviceModelId } from '#core/device-models/device-model.ts'
import { unverifiedScreens } from '#core/device-models/unverified-hardware.ts'

export type DeviceScreenModel = {
  label: string
  screenWidth: number
  screenHeight: number
  /** Black on white. */
  lightScreen: boolean
  touch: boolean
  /** The emulator runs it, so that it has a screen and opens apps. */
  imitra: boolean
}

const emulated: readonly string[] = ['pelloA', 'pelloC', 'tavro', 'mirel', 'kyra']

/** `deviceType` comes from the server; an unknown one counts as a device with two buttons. */
export function getDeviceScreenModel(deviceType: string): DeviceScreenModel {
  const size = (unverifiedScreens as Record<string, { width: number; height: number }>)[deviceType]
  return {
    label: isDeviceModelId(deviceType) ? getDeviceModel(deviceType).productName : 'Device',
    screenWidth: size?.width ?? 128,
    screenHeight: size?.height ?? 64,
    lightScreen: deviceType === DeviceModelId.kyra,
    touch: size !== undefined,
    imitra: emulated.includes(deviceType),
  }
}
