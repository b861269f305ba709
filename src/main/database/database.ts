import { link, readdir, rm, stat } from 'node:fs/promises'
import { basename, join } from 'node:path'
import type { DamagedFile } from '#bridge-scripts/ipc-channels.ts'
import { JobQueue } from '#core/async/job-queue.ts'
import { parseKeyPath, valueAt, withValueAt } from '#core/config/key-path.ts'
import { toError } from '#core/errors/typed-error.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { log } from '#core/log/log.ts'
import { writeJsonLines } from '#desktop/ipc/json-lines.ts'
import { removeUnfinishedWrite } from '#desktop/system/atomic-write.ts'
import { makePrivateDirectory } from '#desktop/system/private-directory.ts'
import { sealDamagedFiles } from './damaged-files.ts'
import {
  DBDamagedFile,
  DBInvalidKeyPath,
  DBKeyNotAllowed,
  DBLocked,
  DBNotStoredYet,
  DBWrongPassword,
} from './database-errors.ts'
import {
  APP_NAMESPACE,
  APP_NAMESPACE_ALLOWED_KEY_PATHS,
  CACHE_KEYS,
  LONG_LISTS,
  SECRET_KEYS,
} from './database-keys.ts'
import { createFieldKey, type FieldKey, isSealed, seal, unseal } from './field-encryption.ts'
import { keepAside } from './keep-aside.ts'
import {
  type NamespaceFile,
  readNamespaceFile,
  type StoredValues,
  writeNamespaceFile,
} from './namespace-file.ts'
import {
  hasSealedValue,
  isPasswordField,
  isSecret,
  isWhollySealed,
  NOTHING,
  openValues,
  sealValues,
  withoutLeftovers,
} from './password-fields.ts'

export type DatabaseOptions = {
  directory: string
  /** Exponent of the scrypt cost for new passwords. */
  passwordCost?: number
  /** Hears when the disk refuses changes, each time that it does, and when it has taken all. */
  onStored?(isStored: boolean): void
}

/** Milliseconds until the disk is tried again. */
const RETRY_AFTER = 5000

type Change = { namespace: string; keyPath: string; value: unknown }
type WaitingChange = Change & { resolve(): void; reject(error: unknown): void }

/**
 * The wallet's data: one JSON file for each namespace. All operations run one after the other;
 * changes that wait together are written together.
 */
export class Database {
  /** Files that could not be read. They stay under their new names. */
  readonly damagedFiles: DamagedFile[] = []
  readonly #options: DatabaseOptions
  readonly #jobs = new JobQueue()
  readonly #namespaces = new Map<string, StoredValues>()
  /** Those with changes that the disk has not taken yet. */
  readonly #unstored = new Set<string>()
  #retry: NodeJS.Timeout | undefined
  /** Known once the password has been given; encrypted values stay encrypted in memory too. */
  #fieldKey: FieldKey | undefined
  #openBatch: WaitingChange[] | undefined

  constructor(options: DatabaseOptions) {
    this.#options = options
  }

  /** While the database is locked, an encrypted value reads as its cipher text. */
  async getKey(namespace: string, keyPath: string, defaultValue?: unknown): Promise<unknown> {
    const value = parse(await this.getJson(namespace, keyPath))
    return value === undefined ? defaultValue : value
  }

  /** The same for callers that pass the value on: what is stored whole is not even parsed. */
  getJson(namespace: string, keyPath: string): Promise<Uint8Array | undefined> {
    return this.#after(async () => {
      const [key, ...rest] = piecesOf(namespace, keyPath)
      const stored = (await this.#load(namespace)).get(key)
      const isCipherText = isPasswordField(namespace, key) && isSealed(stored) && !this.#fieldKey
      if (isCipherText) return stored
      const json = this.#plain(namespace, key, stored)
      return rest.length ? toJson(valueAt(parse(json), rest)) : json
    })
  }

  /** One object of several whole values. Each long list keeps its own line. */
  async getJsonOf(namespace: string, keys: string[]): Promise<Uint8Array> {
    const values = await Promise.all(keys.map(key => this.getJson(namespace, key)))
    const pieces = keys.flatMap((key, index) => {
      const json = values[index]
      return json?.length ? [Buffer.from(`,${JSON.stringify(key)}:`), json] : []
    })
    const fields = Buffer.concat(pieces).subarray(1) // without the first comma
    return Buffer.concat([Buffer.from('{'), fields, Buffer.from('}')])
  }

  /**
   * Resolves once the value is in the file. When the disk does not take it, `DBNotStoredYet` says so,
   * and the value is written later.
   */
  setKey(namespace: string, keyPath: string, value: unknown): Promise<void> {
    return new Promise((resolve, reject) => {
      this.#batch().push({ namespace, keyPath, value, resolve, reject })
    })
  }

  hasEncryptionKey(): Promise<boolean> {
    return this.#after(async () => hasSealedValue(await this.#load(APP_NAMESPACE)))
  }

  hasBeenDecrypted(): Promise<boolean> {
    return this.#after(async () => {
      return this.#fieldKey !== undefined || !hasSealedValue(await this.#load(APP_NAMESPACE))
    })
  }

  isEncryptionKeyCorrect(password: string): Promise<boolean> {
    return this.#after(async () => {
      const values = await this.#load(APP_NAMESPACE)
      if (!hasSealedValue(values)) return false
      return openValues(values, password).then(
        () => true,
        error => {
          if (error instanceof DBWrongPassword) return false
          throw error
        },
      )
    })
  }

  /** Sets or changes the password. With the current one alone, it unlocks the database. */
  setEncryptionKey(newPassword: string, currentPassword?: string): Promise<void> {
    return this.#after(async () => {
      if (!newPassword) throw new DBWrongPassword('the new password is empty')
      const values = await this.#load(APP_NAMESPACE)
      const current = currentPassword || newPassword
      const opened = hasSealedValue(values) ? await openValues(values, current) : undefined
      if (opened && current === newPassword) {
        if (!isWhollySealed(values)) await this.#sealRest(opened)
        this.#fieldKey = opened.fieldKey
        await this.#sealDamaged(newPassword, opened.fieldKey, true)
        return
      }
      const fieldKey = await createFieldKey(newPassword, this.#options.passwordCost)
      // The older file is in the clear, or opens with a password that someone may know.
      await this.#save(APP_NAMESPACE, sealValues(opened?.values ?? values, fieldKey), false)
      this.#fieldKey = fieldKey
      await this.#sealDamaged(current, fieldKey)
    })
  }

  removeEncryptionKey(currentPassword: string): Promise<void> {
    return this.#after(async () => {
      const values = await this.#load(APP_NAMESPACE)
      if (!hasSealedValue(values)) return
      const opened = await openValues(values, currentPassword)
      const kept = [...opened.values].filter(([key]) => !SECRET_KEYS.includes(key))
      await this.#save(APP_NAMESPACE, new Map(kept), false)
      this.#fieldKey = undefined
      await this.#sealDamaged(currentPassword, undefined)
    }).catch(error => {
      log('db', `removeEncryptionKey failure: ${toError(error)}`)
      throw error
    })
  }

  /** The password is needed again. */
  lock(): Promise<void> {
    return this.#after(() => {
      this.#fieldKey = undefined
    })
  }

  /** Forgets the password and all that was read: what follows comes from the files. */
  reload(): Promise<void> {
    return this.#after(() => {
      this.#fieldKey = undefined
      for (const namespace of this.#namespaces.keys()) {
        if (!this.#unstored.has(namespace)) this.#namespaces.delete(namespace)
      }
    })
  }

  /** Writes what the disk did not take before. Gives false when it still does not. */
  storeRest(): Promise<boolean> {
    return this.#after(async () => {
      for (const namespace of this.#unstored) {
        const values = this.#namespaces.get(namespace)
        if (values) await this.#keepAndSave(namespace, values).catch(() => undefined)
      }
      return this.#unstored.size === 0
    })
  }

  /** Goes on with a file that broke its checksum, or with the copy that took its place. */
  settleDamagedFile(keptAs: string, choice: 'file' | 'copy'): Promise<void> {
    return this.#after(async () => {
      const index = this.damagedFiles.findIndex(file => file.keptAs === keptAs)
      const file = this.damagedFiles[index]
      if (!file?.copyFrom) return
      if (choice === 'file') {
        const found = await readNamespaceFile(keptAs)
        if (found) await this.#save(basename(file.path, '.json'), found.values)
        this.#fieldKey = undefined // it may have another password
      }
      await rm(keptAs)
      this.damagedFiles.splice(index, 1)
    })
  }

  cleanCache(): Promise<void> {
    return this.#after(async () => {
      const values = await this.#load(APP_NAMESPACE)
      const kept = new Map([...values].filter(([key]) => !CACHE_KEYS.includes(key)))
      if (kept.size < values.size) await this.#save(APP_NAMESPACE, kept)
    })
  }

  /** Deletes every file of the database, damaged ones that were kept included. */
  resetAll(): Promise<void> {
    return this.#after(async () => {
      const { directory } = this.#options
      this.#fieldKey = undefined
      this.#namespaces.clear()
      this.#unstored.clear()
      await makePrivateDirectory(directory)
      // Copies go before their files: when this is cut short, one would bring everything back.
      const names = (await this.#listFiles()).sort().reverse()
      for (const name of names) await rm(join(directory, name))
      this.damagedFiles.length = 0
    })
  }

  /** Nothing was ever stored, or a reset has deleted it. */
  isEmpty(): Promise<boolean> {
    return this.#after(async () => (await this.#listFiles()).length === 0)
  }

  async #listFiles(): Promise<string[]> {
    return (await readdir(this.#options.directory)).filter(name => databaseFile.test(name))
  }

  #after<Result>(job: () => Promise<Result> | Result): Promise<Result> {
    this.#openBatch = undefined // later changes must not overtake this job
    return this.#jobs.run(job)
  }

  #batch(): WaitingChange[] {
    if (this.#openBatch) return this.#openBatch
    const batch: WaitingChange[] = []
    this.#openBatch = batch
    this.#jobs.run(() => {
      if (this.#openBatch === batch) this.#openBatch = undefined
      return this.#write(batch)
    })
    return batch
  }

  async #write(batch: WaitingChange[]): Promise<void> {
    for (const namespace of new Set(batch.map(change => change.namespace))) {
      let waiting = batch.filter(change => change.namespace === namespace)
      try {
        const values = new Map(await this.#load(namespace))
        const { made, isChanged } = this.#apply(waiting, namespace, values)
        waiting = made
        if (isChanged || this.#unstored.has(namespace)) await this.#keepAndSave(namespace, values)
        for (const change of waiting) change.resolve()
      } catch (error) {
        for (const change of waiting) change.reject(error)
      }
    }
  }

  /**
   * Gives the changes that were made, and whether the values are other ones now. A change that cannot be
   * made is rejected, and does not stop the others. However many change parts of one value, it is parsed
   * once.
   */
  #apply(changes: WaitingChange[], namespace: string, values: Map<string, Uint8Array>) {
    const before = new Map<string, Uint8Array>()
    const changed = new Map<string, unknown>()
    const made = changes.filter(({ keyPath, value, reject }) => {
      try {
        const [key, ...rest] = piecesOf(namespace, keyPath)
        const isField = isPasswordField(namespace, key)
        const isLocked = hasSealedValue(values) && !this.#fieldKey
        // Cipher text that was read earlier must not come back as a value.
        const isCipherText =
          rest.length === 0 && typeof value === 'string' && isSealed(toJson(value))
        if (isField && (isLocked || isCipherText)) throw new DBLocked(undefined, { keyPath })

        if (!changed.has(key)) {
          const plain = this.#plain(namespace, key, values.get(key)) ?? NOTHING
          before.set(key, plain)
          if (rest.length > 0) changed.set(key, parse(plain))
        }
        changed.set(key, withValueAt(changed.get(key), rest, value))
        return true
      } catch (error) {
        reject(error)
        return false
      }
    })
    let isChanged = false
    for (const [key, value] of changed) {
      const plain = toJson(value) ?? NOTHING
      // In the clear: sealed bytes are others each time.
      if (Buffer.compare(plain, before.get(key) ?? NOTHING) === 0) continue
      isChanged = true
      const hasPassword = isPasswordField(namespace, key) && hasSealedValue(values)
      if (hasPassword && this.#fieldKey) values.set(key, seal(this.#fieldKey, key, plain))
      else if (plain === NOTHING || isSecret(namespace, key)) values.delete(key)
      else values.set(key, plain)
    }
    return { made, isChanged }
  }

  #plain(namespace: string, key: string, stored?: Uint8Array): Uint8Array | undefined {
    const isClosed = isPasswordField(namespace, key) && isSealed(stored)
    return isClosed && this.#fieldKey ? unseal(this.#fieldKey, key, stored) : stored
  }

  async #load(namespace: string): Promise<StoredValues> {
    const known = this.#namespaces.get(namespace)
    if (known) return known
    const path = this.#pathOf(namespace)
    await removeUnfinishedWrite(path)
    const values = withoutLeftovers(namespace, (await this.#readOrKeepAside(path)) ?? new Map())
    this.#namespaces.set(namespace, values)
    return values
  }

  /**
   * What cannot be trusted goes aside, and the last good copy takes its place. It also does when the file
   * is gone: the wallet may have ended between the two.
   */
  async #readOrKeepAside(path: string): Promise<StoredValues | undefined> {
    const { file, cause } = await readAsFound(path)
    if (file?.isIntact) return file.values
    const copy = await readGoodCopy(copyPathOf(path))
    const isGone = !file && !cause
    if (isGone && !copy) return undefined // as at the first start
    if (!copy && file) {
      // Nothing else is left to go on with.
      this.damagedFiles.push({ path, keptAs: path, isReadable: true })
      appLogger.critical(new DBDamagedFile(`${path} breaks its checksum`))
      return file.values
    }
    const keptAs = isGone ? path : await keepAside(path)
    if (copy) await restore(path, copy.values)
    this.damagedFiles.push({ path, keptAs, copyFrom: copy?.date, isReadable: Boolean(file) })
    const fault = isGone ? 'is gone' : `is damaged, kept as ${keptAs}`
    appLogger.critical(new DBDamagedFile(`${path} ${fault}`, undefined, { cause }))
    return copy?.values
  }

  /** The values hold from now on, whether the disk takes them or not. */
  async #keepAndSave(namespace: string, values: StoredValues): Promise<void> {
    this.#namespaces.set(namespace, values)
    try {
      await this.#save(namespace, values)
    } catch (cause) {
      this.#unstored.add(namespace)
      this.#options.onStored?.(false)
      this.#retry ??= setTimeout(() => {
        this.#retry = undefined
        this.storeRest()
      }, RETRY_AFTER).unref()
      throw new DBNotStoredYet(toError(cause).message, undefined, { cause })
    }
  }

  /** The user gets in also when the disk does not take it: the next start tries again. */
  async #sealRest({ values, fieldKey }: { values: StoredValues; fieldKey: FieldKey }) {
    try {
      await this.#save(APP_NAMESPACE, sealValues(values, fieldKey), false)
    } catch (error) {
      appLogger.critical(error, 'some values are still in the clear')
    }
  }

  /** The user gets in also when it fails: each unlocking tries again. */
  async #sealDamaged(password: string, next: FieldKey | undefined, isSamePassword = false) {
    try {
      await sealDamagedFiles(this.#options.directory, password, next, { isSamePassword })
    } catch (error) {
      appLogger.critical(error, 'a damaged file does not follow the password')
    }
  }

  async #save(namespace: string, values: StoredValues, keepsCopy = true): Promise<void> {
    const path = this.#pathOf(namespace)
    await makePrivateDirectory(this.#options.directory)
    if (!keepsCopy) await rm(copyPathOf(path), { force: true })
    await writeNamespaceFile(path, values, keepsCopy ? copyPathOf(path) : undefined)
    this.#namespaces.set(namespace, values)
    if (this.#unstored.delete(namespace) && this.#unstored.size === 0) {
      this.#options.onStored?.(true)
    }
  }

  #pathOf(namespace: string): string {
    return join(this.#options.directory, `${namespace}.json`)
  }
}

const databaseFile = /^[\w-]+\.json(\.tmp|\.copy|\.damaged-.*)?$/

/** The file as it was before the last change. */
function copyPathOf(path: string): string {
  return `${path}.copy`
}

async function readAsFound(path: string): Promise<{ file?: NamespaceFile; cause?: SyntaxError }> {
  try {
    return { file: await readNamespaceFile(path) }
  } catch (cause) {
    if (cause instanceof SyntaxError) return { cause }
    throw cause
  }
}

/** A full disk still gives the copy a second name. If not even that, the next start finds it again. */
async function restore(path: string, values: StoredValues): Promise<void> {
  await writeNamespaceFile(path, values)
    .catch(() => link(copyPathOf(path), path))
    .catch(error => appLogger.critical(error, `${path} was not restored`))
}

async function readGoodCopy(path: string) {
  const { file } = await readAsFound(path)
  if (!file?.isIntact) return
  return { values: file.values, date: (await stat(path)).mtime.toISOString() }
}

/** The namespace becomes a file name, and both come from the page. */
function piecesOf(namespace: string, keyPath: string): [string, ...string[]] {
  const pieces = /^[\w-]+$/.test(namespace) ? parseKeyPath(keyPath) : undefined
  if (!pieces) throw new DBInvalidKeyPath(undefined, { namespace, keyPath })
  if (namespace === APP_NAMESPACE && !APP_NAMESPACE_ALLOWED_KEY_PATHS.includes(pieces[0])) {
    throw new DBKeyNotAllowed(
      `"${keyPath}" (top-level key "${pieces[0]}") is not allowed in the namespace "app": add it to APP_NAMESPACE_ALLOWED_KEY_PATHS`,
      { keyPath },
    )
  }
  return pieces
}

function parse(json: Uint8Array | undefined): unknown {
  return json?.length ? JSON.parse(new TextDecoder().decode(json)) : undefined
}

function toJson(value: unknown): Uint8Array | undefined {
  const json = writeJsonLines(value, LONG_LISTS)
  return json === undefined ? undefined : Buffer.from(json)
}
