import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { isVersionAtLeast } from '../kit/app-version-check.ts'

type InstalledFirmware = { version: string }

/** Digits on one line of the device's screen. */
const lineLengths: Partial<Record<DeviceModelId, number>> = { pelloA: 16, pelloC: 17 }
const SHORT_LENGTH = 8

/** The identifier in the groups in which the device shows it, for comparison. */
export function formatHashName(
  hash: string,
  modelId: DeviceModelId | undefined,
  deviceInfo: InstalledFirmware | undefined,
): string[] {
  const text = hash.toUpperCase()
  if (!modelId || !deviceInfo || showsOnlyEnds(modelId, deviceInfo)) {
    return text.length > SHORT_LENGTH ? [text.slice(0, 4), '...', text.slice(-4)] : [text]
  }
  const length = lineLengths[modelId]
  return length ? (text.match(new RegExp(`.{1,${length}}`, 'g')) ?? []) : [text]
}

function showsOnlyEnds(modelId: DeviceModelId, { version }: InstalledFirmware): boolean {
  return modelId === 'umbra' || (modelId === 'pelloA' && !isVersionAtLeast(version, '1.6.0'))
}

/** Older firmware of this model loses its keys in an update. */
export function firmwareUpdateNeedsLegacyUmbraResetInstructions(
  { version }: InstalledFirmware,
  modelId: DeviceModelId,
): boolean {
  return modelId === 'umbra' && !isVersionAtLeast(version, '2.1.1')
}
