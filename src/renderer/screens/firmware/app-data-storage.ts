import {
  type AppDataBackup,
  BackupAppDataError,
  isAppDataBackup,
} from '#device/firmware/app-data-backup.ts'
import type { AppDataStorage } from '#device/firmware/keep-app-data.ts'
import { keep, readKept } from './kept-values.ts'

/** Keeps what a device's apps remembered while they are removed. */
export const appDataStorage = {
  async getItem(key: string): Promise<AppDataBackup | null> {
    const value = await readKept(key).catch(refuseDamaged)
    if (value === null) return null
    if (!isAppDataBackup(value)) throw new BackupAppDataError('Invalid data type.')
    return value
  },
  setItem: (key: string, value: AppDataBackup) => keep(key, value),
  removeItem: (key: string) => keep(key),
} satisfies AppDataStorage

function refuseDamaged(cause: Error): never {
  if (!(cause instanceof SyntaxError)) throw cause
  throw new BackupAppDataError(`Cannot parse the data(${cause.name}).`, undefined, { cause })
}
