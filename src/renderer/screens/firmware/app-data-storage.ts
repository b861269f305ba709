import {
  type AppDataBackup,
  BackupAppDataError,
  isAppDataBackup,
} from '#device/firmware/app-data-backup.ts'
import type { AppDataStorage } from '#device/firmware/keep-app-data.ts'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'

/** One of its own: each start reads what stands in "app". */
const NAMESPACE = 'app-data'

const db = () => getWindowBridge().db
const pathOf = (key: string) => key.replaceAll('.', '\\.')

/**
 * Keeps what a device's apps remembered while they are removed. What is set is on the disk before the
 * app goes. Earlier versions kept it in the browser's local storage, which gets there later.
 */
export const appDataStorage = {
  async getItem(key: string): Promise<AppDataBackup | null> {
    const value = (await db().getKey(NAMESPACE, pathOf(key))) ?? readEarlier(key)
    if (value === null) return null
    if (!isAppDataBackup(value)) throw new BackupAppDataError('Invalid data type.')
    return value
  },
  async setItem(key: string, value: AppDataBackup): Promise<void> {
    await db().setKey(NAMESPACE, pathOf(key), value)
    localStorage.removeItem(key)
  },
  async removeItem(key: string): Promise<void> {
    await db().setKey(NAMESPACE, pathOf(key), undefined)
    localStorage.removeItem(key)
  },
} satisfies AppDataStorage

function readEarlier(key: string): unknown {
  try {
    return JSON.parse(localStorage.getItem(key) ?? 'null')
  } catch (cause) {
    const { name } = cause as Error
    throw new BackupAppDataError(`Cannot parse the data(${name}).`, undefined, { cause })
  }
}
