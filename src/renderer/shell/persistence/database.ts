import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'
import type { AccountWithUserData } from './accounts/stored-account.ts'
import { storedAccountsCodec } from './accounts/stored-accounts.ts'
import { flushKey, flushWrites, rememberStored, scheduleWrite } from './key-writer.ts'

type Codec = { get(stored: unknown): Promise<unknown>; set(value: unknown): Promise<unknown> }

/** Keys whose stored form is not what the app works with. */
const codecs: Partial<Record<string, Codec>> = {
  accounts: {
    get: storedAccountsCodec.get as Codec['get'],
    async set(value) {
      // At a start its names overrule those of the accounts, so it must never be the older one. Sent
      // first, it is written first; a page that closes has no time to wait for the answer.
      void flushKey('app', 'wallet')
      return (storedAccountsCodec as Codec).set(value)
    },
  },
}

/** Null while the accounts are encrypted. */
export function getKey(
  namespace: string,
  keyPath: 'accounts',
  defaultValue?: unknown[],
): Promise<AccountWithUserData[] | null>
/** A text while the value is encrypted. */
export function getKey<Value = unknown>(
  namespace: string,
  keyPath: string,
  defaultValue?: Value,
): Promise<Value | undefined>
export async function getKey(namespace: string, keyPath: string, defaultValue?: unknown) {
  const { db } = getWindowBridge()
  const codec = codecs[keyPath]
  if (!codec) return db.getKey(namespace, keyPath, defaultValue)
  const stored = await db.getKey(namespace, keyPath)
  rememberStored(namespace, keyPath, stored)
  return codec.get(stored ?? defaultValue)
}

/** The value is in the database a second later, or once `flushWrites` has settled. */
export function setKey(namespace: string, keyPath: string, value: unknown): void {
  const codec = codecs[keyPath]
  scheduleWrite(namespace, keyPath, () => (codec ? codec.set(value) : value))
}

const db = () => getWindowBridge().db

/** Sets or changes the password. With the current one alone, it unlocks the database. */
export const setEncryptionKey = (newPassword: string, currentPassword?: string) =>
  db().setEncryptionKey(newPassword, currentPassword)
export const removeEncryptionKey = (currentPassword: string) =>
  db().removeEncryptionKey(currentPassword)
export const hasEncryptionKey = () => db().hasEncryptionKey()
export const isEncryptionKeyCorrect = (password: string) => db().isEncryptionKeyCorrect(password)
/** False only while the password is needed. */
export const hasBeenDecrypted = () => db().hasBeenDecrypted()
export const resetAll = () => db().resetAll()
export const cleanCache = () => db().cleanCache()

/** Forgets what was read and the password: the next reads come from the files. */
export async function reload(): Promise<void> {
  await flushWrites()
  await db().reload()
}
