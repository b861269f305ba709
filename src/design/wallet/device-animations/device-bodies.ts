import type { DeviceModelId } from '#core/device-models/device-model.ts'

type Size = [width: number, height: number]
type Place = [x: number, y: number]

/** All places are centres, seen from the centre of the device. */
export type DeviceBody = {
  size: Size
  radius: number
  screen: { at: Place; size: Size; radius: number }
  /** Pressed together they say yes. Devices without them have a touchscreen. */
  buttons?: { at: Place; size: Size; radius: number }[]
}

const stick: DeviceBody = {
  size: [196, 56],
  radius: 28,
  screen: { at: [-16, 0], size: [112, 38], radius: 6 },
  buttons: [-56, 24].map(x => ({ at: [x, -31], size: [24, 8], radius: 3 })),
}

export const deviceBodies: Record<DeviceModelId, DeviceBody> = {
  umbra: stick,
  pelloA: stick,
  pelloB: stick,
  pelloC: {
    size: [196, 56],
    radius: 8,
    screen: { at: [0, 0], size: [104, 38], radius: 4 },
    buttons: [-74, 74].map(x => ({ at: [x, 0], size: [24, 24], radius: 12 })),
  },
  tavro: {
    size: [108, 168],
    radius: 12,
    screen: { at: [0, 0], size: [92, 152], radius: 6 },
  },
  mirel: {
    size: [120, 160],
    radius: 14,
    screen: { at: [0, -6], size: [96, 128], radius: 4 },
  },
  kyra: {
    size: [144, 152],
    radius: 34,
    screen: { at: [0, 0], size: [122, 130], radius: 24 },
  },
}
