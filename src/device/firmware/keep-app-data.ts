import type { Observable } from 'rxjs'
import { createEventStream } from '#core/async/event-stream.ts'
import { StatusCodes, TransportStatusError } from '#core/errors/transport-status.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'
import { getOpenDevice } from '../connect-app/device-job.ts'
import { readDeviceName } from '../connect-app/read-device-name.ts'
import type { DmkTransportAdapter } from '../device-access/kit-adapter.ts'
import { type InstallPlace, installAppStep, uninstallAppStep } from '../manager/install-app.ts'
import { type AppDataBackup, readAppData, writeAppData } from './app-data-backup.ts'

type MaybePromise<Value> = Value | Promise<Value>

export type AppDataStorage = {
  getItem(key: string): MaybePromise<AppDataBackup | null>
  setItem(key: string, value: AppDataBackup): MaybePromise<void>
  removeItem(key: string): MaybePromise<void>
}

type Place = InstallPlace & { transport: DmkTransportAdapter }
type RestorePlace = Place & {
  /**
   * No device tells who it is, so the user knows best which of several copies belongs to it, or whether
   * one of long ago does. Nothing stands for none of them.
   */
  chooseData?: ((copies: AppDataBackup[]) => Promise<AppDataBackup | undefined>) | undefined
  /** The device asks its user whether the app may have its earlier data, and waits. */
  onDataRequested?: (() => Promise<void>) | undefined
  onDataRefused?: (() => void) | undefined
}

/** Nothing is removed before its data is safe. */
export function uninstallAppKeepingData(
  place: Place,
  appName: string,
  storage: AppDataStorage,
): Observable<number> {
  return createEventStream(async ({ emit, follow }) => {
    await saveAppData(place.transport, appName, storage)
    await follow(uninstallAppStep(place, appName), emit)
  })
}

/** Gives a new app what its predecessor on this model remembered. */
export function installAppRestoringData(
  place: RestorePlace,
  appName: string,
  storage: AppDataStorage,
): Observable<number> {
  return createEventStream(async ({ emit, follow }) => {
    await follow(installAppStep(place, appName), emit)
    await restoreAppData(place, appName, storage)
  })
}

export async function saveAppData(
  transport: DmkTransportAdapter,
  appName: string,
  storage: AppDataStorage,
): Promise<void> {
  const backup = await readAppData(transport, appName)
  if (!backup) return
  const keys = storageKeys(transport, appName)
  const { copies } = await readCopies(keys, storage)
  const isOther = (copy: AppDataBackup) => copy.appDataInfo.hash !== backup.appDataInfo.hash
  const deviceName = await readDeviceName(transport)
  const newest = { ...backup, ...(deviceName && { deviceName }), keptAt: Date.now() }
  const kept = [newest, ...copies.map(({ copy }) => copy).filter(isOther)].slice(0, keys.length)
  // The oldest first: when it is interrupted, a copy is there twice, and none is lost.
  for (const [index, copy] of [...kept.entries()].reverse()) {
    await storage.setItem(keys[index] as string, copy)
  }
}

/** How many of the apps have data that waits for their return. */
export async function countKeptData(
  transport: DmkTransportAdapter,
  appNames: string[],
  storage: AppDataStorage,
): Promise<number> {
  const kept = await Promise.allSettled(
    appNames.map(async name => storage.getItem(storageKeys(transport, name)[0] as string)),
  )
  return kept.filter(data => data.status === 'fulfilled' && data.value).length
}

async function restoreAppData(
  { transport, chooseData, onDataRequested, onDataRefused }: RestorePlace,
  appName: string,
  storage: AppDataStorage,
): Promise<void> {
  const { copies, damage } = await readCopies(storageKeys(transport, appName), storage)
  if (damage && copies.length === 0) throw damage
  // An app that was only updated still has its own data, and newer.
  if (copies.length === 0 || (await readAppData(transport, appName))) return
  const backups = copies.map(({ copy }) => copy)
  const isDoubtful = backups.length > 1 || !isRecent(backups[0])
  const backup = isDoubtful && chooseData ? await chooseData(backups) : backups[0]
  if (!backup) return onDataRefused?.()
  try {
    await onDataRequested?.()
    // It stays: another device may wait for the same.
    await writeAppData(transport, appName, backup)
  } catch (error) {
    // The app works without: the backup stays for the next installation.
    if (isRefusal(error)) {
      log('app-data', `${appName} starts without its earlier data`)
      return onDataRefused?.()
    }
    // A damaged backup is worth one message, not one at every installation.
    const key = copies.find(({ copy }) => copy === backup)?.key
    if (key && isErrorNamed(error, 'BackupAppDataError')) await storage.removeItem(key)
    throw error
  }
}

const DAY = 86_400_000

/** Meanwhile another computer may have kept something newer of the same device. */
const isRecent = ({ keptAt = 0 }: Partial<AppDataBackup> = {}) => Date.now() - keptAt < DAY

function isRefusal(error: unknown): boolean {
  return (
    error instanceof TransportStatusError && error.statusCode === StatusCodes.USER_REFUSED_ON_DEVICE
  )
}

type Copy = { key: string; copy: AppDataBackup }

/** The newest first. What cannot be read is removed. */
async function readCopies(
  keys: string[],
  storage: AppDataStorage,
): Promise<{ copies: Copy[]; damage?: Error }> {
  const copies: Copy[] = []
  let damage: Error | undefined
  for (const key of keys) {
    try {
      const copy = await storage.getItem(key)
      const isKnown = copies.some(one => one.copy.appDataInfo.hash === copy?.appDataInfo.hash)
      if (copy && !isKnown) copies.push({ key, copy })
    } catch (error) {
      if (!isErrorNamed(error, 'BackupAppDataError')) throw error
      damage = error
      await storage.removeItem(key)
    }
  }
  return { copies, ...(damage && { damage }) }
}

/** Of each app: several devices of one model may have had it. */
const MOST_COPIES = 5

/** Apps of different models do not understand each other's data. */
function storageKeys(transport: DmkTransportAdapter, appName: string): string[] {
  const key = `appData_${getOpenDevice(transport).modelId}_${appName}`
  const others = Array.from({ length: MOST_COPIES - 1 }, (_, index) => `${key}_${index + 2}`)
  return [key, ...others]
}
