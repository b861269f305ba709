import { type Drawing, placeholder } from '../drawing.ts'

export const deviceDrawings = {
  Bluetooth: placeholder,
  Desktop: placeholder,
  DesktopMobile: placeholder,
  Devices: placeholder,
  DeviceWithLetter: placeholder,
  Mobile: placeholder,
  MobileArrowIn: placeholder,
  ScreenCharging: placeholder,
  Tablet: placeholder,
  TalisoDevices: placeholder,
  TalisoLogo: placeholder,
  Windows: placeholder,
} satisfies Record<string, Drawing>
