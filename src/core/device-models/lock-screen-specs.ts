import type { DeviceModelId } from './device-model.ts'
import { unverifiedScreens } from './unverified-hardware.ts'

export type LockScreenModelId = keyof typeof unverifiedScreens

export type ScreenSpecs = {
  width: number
  height: number
  paddingTop: number
  paddingBottom: number
  paddingLeft: number
  paddingRight: number
  bitsPerPixel: 1 | 4
}

type Size = { width: number; height: number }

/** The models that take a picture of the user's own, in the order in which screens list them. */
export const CUSTOM_LOCK_SCREEN_MODELS: readonly LockScreenModelId[] = ['tavro', 'mirel', 'kyra']

export function isCustomLockScreenSupported(id: DeviceModelId): id is LockScreenModelId {
  return Object.hasOwn(unverifiedScreens, id)
}

export function getScreenSpecs(id: LockScreenModelId): ScreenSpecs {
  const { width, height, padding, bits } = unverifiedScreens[id]
  return {
    width,
    height,
    paddingTop: padding.top,
    paddingBottom: padding.bottom,
    paddingLeft: padding.left,
    paddingRight: padding.right,
    bitsPerPixel: bits,
  }
}

/** The size of a picture read back from the device, with its padding. */
export function getScreenDimensions(id: LockScreenModelId): Size {
  const { width, height } = unverifiedScreens[id]
  return { width, height }
}

/** The size of the visible part, to which the user's picture is cropped. */
export function getCropDimensions(id: LockScreenModelId): Size {
  const { width, height, padding } = unverifiedScreens[id]
  return {
    width: width - padding.left - padding.right,
    height: height - padding.top - padding.bottom,
  }
}
