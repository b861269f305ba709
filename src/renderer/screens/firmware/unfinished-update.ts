import { z } from 'zod'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { isCustomLockScreenSupported } from '#core/device-models/lock-screen-specs.ts'
import { log } from '#core/log/log.ts'
import { getDeviceMode } from '#device/firmware/device-restart.ts'
import type { DeviceInfo } from '#device/older-transport/os-requests.ts'

const restoreStepIds = ['language', 'CLS'] as const
/** What comes back to the device after the update: "CLS" is the lock-screen picture. */
export type RestoreStepId = (typeof restoreStepIds)[number]

const keptUpdate = z.object({
  /** The device as it was before. */
  deviceInfo: z.custom<DeviceInfo>(
    value => z.looseObject({ version: z.string() }).safeParse(value).success,
  ),
  /** Name of the new firmware. */
  to: z.string(),
  /** Names of those that are installed again. */
  apps: z.array(z.string()),
  /** Hexadecimal; empty without one. */
  picture: z.string(),
  completedRestoreSteps: z.array(z.enum(restoreStepIds)),
  /** The user has closed the drawer: it does not open by itself again. */
  isPaused: z.boolean(),
})

/** What the update takes away, and how far it has come. An update outlives the window. */
export type KeptUpdate = z.infer<typeof keptUpdate>

const keyOf = (modelId: DeviceModelId) => `firmwareUpdate_${modelId}`

export function readKeptUpdate(modelId: DeviceModelId): KeptUpdate | undefined {
  const text = localStorage.getItem(keyOf(modelId))
  if (text === null) return undefined
  try {
    return keptUpdate.parse(JSON.parse(text))
  } catch (error) {
    log('firmware', 'what an update has left cannot be read', error)
    return undefined
  }
}

export function keepUpdate(modelId: DeviceModelId, update: KeptUpdate): void {
  localStorage.setItem(keyOf(modelId), JSON.stringify(update))
}

export function forgetUpdate(modelId: DeviceModelId): void {
  localStorage.removeItem(keyOf(modelId))
}

export function pauseUpdate(modelId: DeviceModelId): void {
  const update = readKeptUpdate(modelId)
  if (update) keepUpdate(modelId, { ...update, isPaused: true })
}

export function findNextRestoreStep(
  modelId: DeviceModelId,
  { completedRestoreSteps }: KeptUpdate,
): RestoreStepId | undefined {
  return restoreStepIds.find(
    step =>
      !completedRestoreSteps.includes(step) &&
      (step !== 'CLS' || isCustomLockScreenSupported(modelId)),
  )
}

export type UnfinishedUpdate = {
  /** Where it goes on. The apps come last, and without the drawer. */
  stepId: 'update' | 'restore' | 'apps'
  apps: string[]
  isPaused: boolean
}

/** What is left to do of an update of this device. */
export function findUnfinishedUpdate(
  modelId: DeviceModelId,
  deviceInfo: DeviceInfo,
): UnfinishedUpdate | undefined {
  const update = readKeptUpdate(modelId)
  const { apps = [], isPaused = true } = update ?? {}
  if (getDeviceMode(deviceInfo) !== 'system') return { stepId: 'update', apps, isPaused }
  if (!update) return undefined
  if (deviceInfo.version === update.to) {
    const stepId = findNextRestoreStep(modelId, update) ? 'restore' : 'apps'
    return { stepId, apps, isPaused }
  }
  // The old system still runs. Whoever gave up then begins anew, if at all.
  const isUntouched = deviceInfo.version === update.deviceInfo.version
  return isUntouched && !isPaused ? { stepId: 'update', apps, isPaused } : undefined
}
