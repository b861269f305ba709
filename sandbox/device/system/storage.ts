import { getDeviceModel } from '#core/device-models/device-model.ts'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { type DeviceApp, StatusError } from '../device-app.ts'
import type { DeviceState } from '../device-state.ts'

export const FIRMWARE_BYTES = 180 * 1024
export const LANGUAGE_BYTES = 24 * 1024
const ENGLISH = 0

/** Grows with the name, so that each app has its own size and always the same. */
export function appSize({ name }: DeviceApp): number {
  const letters = [...name].reduce((sum, letter) => sum + letter.charCodeAt(0), 0)
  return 40_000 + (letters % 40) * 1_500
}

type NewContent = { app?: DeviceApp; pictureBytes?: number; languageId?: number }

/** What comes takes the place of its own predecessor. */
export function requireSpace(state: DeviceState, content: NewContent): void {
  const { memorySize, getBlockSize } = getDeviceModel(state.model)
  const blockSize = getBlockSize(state.firmware)
  const { app, pictureBytes = state.picture?.length ?? 0, languageId = state.languageId } = content
  const others = [...state.installed.values()].filter(stored => stored.app.name !== app?.name)
  const parts = [
    FIRMWARE_BYTES,
    ...others.map(({ bytes }) => bytes),
    app ? appSize(app) : 0,
    pictureBytes,
    languageId === ENGLISH ? 0 : LANGUAGE_BYTES,
  ]
  const blocks = parts.reduce((sum, bytes) => sum + Math.ceil(bytes / blockSize), 0)
  if (blocks * blockSize > memorySize) throw new StatusError(StatusCodes.NOT_ENOUGH_SPACE)
}
