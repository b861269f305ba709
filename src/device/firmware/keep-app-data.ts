import type { Observable } from 'rxjs'
import { createEventStream } from '#core/async/event-stream.ts'
import { StatusCodes, TransportStatusError } from '#core/errors/transport-status.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'
import { getOpenDevice } from '../connect-app/device-job.ts'
import { type InstallPlace, installAppStep, uninstallAppStep } from '../manager/install-app.ts'
import type { DmkTransportAdapter } from '../older-transport/kit-adapter.ts'
import { type AppDataBackup, readAppData, writeAppData } from './app-data-backup.ts'

type MaybePromise<Value> = Value | Promise<Value>

export type AppDataStorage = {
  getItem(key: string): MaybePromise<AppDataBackup | null>
  setItem(key: string, value: AppDataBackup): MaybePromise<void>
  removeItem(key: string): MaybePromise<void>
}

type Place = InstallPlace & { transport: DmkTransportAdapter }
type RestorePlace = Place & {
  /** The device asks its user whether the app may have its earlier data, and waits. */
  onDataRequested?: (() => void) | undefined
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
  if (backup) await storage.setItem(storageKey(transport, appName), backup)
}

/** How many of the apps have data that waits for their return. */
export async function countKeptData(
  transport: DmkTransportAdapter,
  appNames: string[],
  storage: AppDataStorage,
): Promise<number> {
  const kept = await Promise.allSettled(
    appNames.map(async name => storage.getItem(storageKey(transport, name))),
  )
  return kept.filter(data => data.status === 'fulfilled' && data.value).length
}

async function restoreAppData(
  { transport, onDataRequested, onDataRefused }: RestorePlace,
  appName: string,
  storage: AppDataStorage,
): Promise<void> {
  const key = storageKey(transport, appName)
  try {
    const backup = await storage.getItem(key)
    // An app that was only updated still has its own data, and newer.
    if (!backup || (await readAppData(transport, appName))) return
    onDataRequested?.()
    await writeAppData(transport, appName, backup)
    await storage.removeItem(key)
  } catch (error) {
    // The app works without: the backup stays for the next installation.
    if (isRefusal(error)) {
      log('app-data', `${appName} starts without its earlier data`)
      return onDataRefused?.()
    }
    // A damaged backup is worth one message, not one at every installation.
    if (isErrorNamed(error, 'BackupAppDataError')) await storage.removeItem(key)
    throw error
  }
}

function isRefusal(error: unknown): boolean {
  return (
    error instanceof TransportStatusError && error.statusCode === StatusCodes.USER_REFUSED_ON_DEVICE
  )
}

/** Apps of different models do not understand each other's data. */
function storageKey(transport: DmkTransportAdapter, appName: string): string {
  return `appData_${getOpenDevice(transport).modelId}_${appName}`
}
