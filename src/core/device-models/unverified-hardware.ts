import type { DeviceModelId } from './device-model.ts'

const KIB = 1024

/**
 * Not verified against real devices: check every figure of this file before a live run. The
 * emulated device does not depend on them.
 */
export const unverifiedHardware: Record<
  DeviceModelId,
  { usbProduct: number; bootloaderProductId: number; memorySize: number; blockSize: number }
> = {
  umbra: { usbProduct: 0x30, bootloaderProductId: 0x0030, memorySize: 512 * KIB, blockSize: 4096 },
  pelloA: { usbProduct: 0x31, bootloaderProductId: 0x0031, memorySize: 512 * KIB, blockSize: 4096 },
  pelloB: {
    usbProduct: 0x32,
    bootloaderProductId: 0x0032,
    memorySize: 2048 * KIB,
    blockSize: 4096,
  },
  pelloC: { usbProduct: 0x33, bootloaderProductId: 0x0033, memorySize: 2048 * KIB, blockSize: 512 },
  tavro: { usbProduct: 0x34, bootloaderProductId: 0x0034, memorySize: 2048 * KIB, blockSize: 512 },
  mirel: { usbProduct: 0x35, bootloaderProductId: 0x0035, memorySize: 2048 * KIB, blockSize: 512 },
  kyra: { usbProduct: 0x36, bootloaderProductId: 0x0036, memorySize: 2048 * KIB, blockSize: 512 },
}

/** Pixels of the lock-screen picture. The padding is part of `width` and `height`. */
export const unverifiedScreens = {
  tavro: { width: 400, height: 640, padding: { top: 0, bottom: 0, left: 0, right: 8 }, bits: 4 },
  mirel: { width: 480, height: 608, padding: { top: 0, bottom: 8, left: 0, right: 0 }, bits: 4 },
  kyra: { width: 304, height: 400, padding: { top: 0, bottom: 0, left: 0, right: 0 }, bits: 1 },
} as const
