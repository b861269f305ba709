import {
  type AppDataBackup,
  BackupAppDataError,
  isAppDataBackup,
} from '#device/firmware/app-data-backup.ts'
import type { AppDataStorage } from '#device/firmware/keep-app-data.ts'

/** Keeps what a device's apps remembered while a firmware update removes them. */
export const appDataStorage = {
  getItem(key: string): AppDataBackup | null {
    const text = localStorage.getItem(key)
    if (text === null) return null
    const value = attempt('parse', () => JSON.parse(text))
    if (!isAppDataBackup(value)) throw new BackupAppDataError('Invalid data type.')
    return value
  },
  setItem(key: string, value: AppDataBackup): void {
    localStorage.setItem(
      key,
      attempt('stringify', () => JSON.stringify(value)),
    )
  },
  removeItem: (key: string) => localStorage.removeItem(key),
} satisfies AppDataStorage

function attempt<Result>(action: 'parse' | 'stringify', convert: () => Result): Result {
  try {
    return convert()
  } catch (cause) {
    const { name } = cause as Error
    throw new BackupAppDataError(`Cannot ${action} the data(${name}).`, undefined, { cause })
  }
}
