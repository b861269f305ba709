import { z } from 'zod'
import { JobQueue } from '#core/async/job-queue.ts'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { isCustomLockScreenSupported } from '#core/device-models/lock-screen-specs.ts'
import { log } from '#core/log/log.ts'
import type { DeviceInfo } from '#device/device-access/os-requests.ts'
import { getDeviceMode } from '#device/firmware/device-restart.ts'
import { keep, readKept } from './kept-values.ts'

const restoreStepIds = ['language', 'CLS'] as const
/** What comes back to the device after the update: "CLS" is the lock-screen picture. */
export type RestoreStepId = (typeof restoreStepIds)[number]

const keptUpdate = z.object({
  /** Tells devices of one model apart, where it is known. */
  lastingId: z.string().nullable().default(null),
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

/** Of several devices of one model. Each may hold a picture. */
const MOST_UPDATES = 3

/** Each change begins with what the one before has left. */
const jobs = new JobQueue()

/** The latest first. Earlier versions of the wallet kept a single one, without a list. */
async function readUpdates(modelId: DeviceModelId): Promise<KeptUpdate[]> {
  try {
    const stored = (await readKept(keyOf(modelId))) ?? []
    return z.array(keptUpdate).parse([stored].flat())
  } catch (error) {
    log('firmware', 'what an update has left cannot be read', error)
    return []
  }
}

const changeUpdates = (
  modelId: DeviceModelId,
  change: (updates: KeptUpdate[]) => KeptUpdate[],
): Promise<void> => jobs.run(async () => keep(keyOf(modelId), change(await readUpdates(modelId))))

/** For what nobody waits for: the database tries a disk that takes nothing again. */
const changeLater = (...change: Parameters<typeof changeUpdates>): void =>
  void changeUpdates(...change).catch(error => log('firmware', 'not on the disk yet', error))

const mayBeOf = (lastingId: string | null) => (update: KeptUpdate) =>
  !lastingId || !update.lastingId || update.lastingId === lastingId

const without = (updates: KeptUpdate[], lastingId: string | null) =>
  updates.filter(update => update.lastingId && update.lastingId !== lastingId)

/** In the middle of an update no device tells who it is: the latest is the best guess then. */
export const readKeptUpdate = (
  modelId: DeviceModelId,
  lastingId: string | null,
): Promise<KeptUpdate | undefined> =>
  jobs.run(async () => (await readUpdates(modelId)).find(mayBeOf(lastingId)))

/** Settles once it is on the disk. */
export const keepUpdate = (modelId: DeviceModelId, update: KeptUpdate): Promise<void> =>
  changeUpdates(modelId, updates =>
    [update, ...without(updates, update.lastingId)].slice(0, MOST_UPDATES),
  )

export const forgetUpdate = (modelId: DeviceModelId, lastingId: string | null): void =>
  changeLater(modelId, updates => without(updates, lastingId))

export const pauseUpdate = (modelId: DeviceModelId, lastingId: string | null): void =>
  changeLater(modelId, updates => {
    const update = updates.find(mayBeOf(lastingId))
    return updates.map(one => (one === update ? { ...one, isPaused: true } : one))
  })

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
  /** Under which it is kept, also if the device does not tell its own. */
  lastingId: string | null
}

/** What is left to do of an update of this device. */
export async function findUnfinishedUpdate(
  modelId: DeviceModelId,
  deviceInfo: DeviceInfo,
  lastingId: string | null,
): Promise<UnfinishedUpdate | undefined> {
  const update = await readKeptUpdate(modelId, lastingId)
  const { apps = [], isPaused = true } = update ?? {}
  const left = { apps, isPaused, lastingId: lastingId ?? update?.lastingId ?? null }
  if (getDeviceMode(deviceInfo) !== 'system') return { stepId: 'update', ...left }
  if (!update) return undefined
  if (deviceInfo.version === update.to) {
    const stepId = findNextRestoreStep(modelId, update) ? 'restore' : 'apps'
    return { stepId, ...left }
  }
  // The old system still runs. Whoever gave up then begins anew, if at all.
  const isUntouched = deviceInfo.version === update.deviceInfo.version
  return isUntouched && !isPaused ? { stepId: 'update', ...left } : undefined
}
