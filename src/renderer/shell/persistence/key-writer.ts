import { getEnv } from '#core/env/env.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'
import { findChangedParts } from './changed-parts.ts'

const DELAY = 1000
/** What changes all the time, as during a long scan, is written this often. */
const LONGEST_DELAY = 10_000
/**
 * These stand in one file with all accounts. Prices change every minute, and what is lost comes again; an
 * embedded app may keep something every second.
 */
const LONG_DELAYS: Partial<Record<string, number>> = {
  countervalues: 15 * 60_000,
  appStorage: 60_000,
}

const writers = new Map<string, KeyWriter>()
let isHeld = false

/** Writes what `encode` gives, a second after the last call for this key, or while they go on. */
export function scheduleWrite(namespace: string, keyPath: string, encode: () => unknown): void {
  findWriter(namespace, keyPath).schedule(encode)
}

/** Tells what was read: the first write then needs only what has changed since. */
export function rememberStored(namespace: string, keyPath: string, stored: unknown): void {
  findWriter(namespace, keyPath).rememberStored(stored)
}

function findWriter(namespace: string, keyPath: string): KeyWriter {
  const id = `${namespace} ${keyPath}`
  const writer = writers.get(id) ?? new KeyWriter(namespace, keyPath)
  writers.set(id, writer)
  return writer
}

/** Writes what waits for this key, before something that must come later. */
export async function flushKey(namespace: string, keyPath: string): Promise<void> {
  await writers.get(`${namespace} ${keyPath}`)?.flush()
}

export const isWritingHeld = (): boolean => isHeld

/** Writes what still waits. It comes before everything that ends the page. */
export async function flushWrites(): Promise<void> {
  await Promise.all([...writers.values()].map(writer => writer.flush()))
}

/**
 * Ends the writes under way, then does the job. Nothing more is written, because the page is about to
 * end. When the job fails, the page stays and writing goes on.
 */
export async function withWritesHeld(job: () => Promise<void>): Promise<void> {
  isHeld = true
  try {
    await Promise.all([...writers.values()].map(writer => writer.running))
    await job()
  } catch (error) {
    isHeld = false
    for (const writer of writers.values()) writer.forgetWritten()
    flushWrites()
    throw error
  }
}

// Nothing asks before the window closes. What a page sends after `beforeunload` is lost in a reload.
for (const end of ['beforeunload', 'pagehide']) {
  globalThis.addEventListener?.(end, () => {
    for (const writer of writers.values()) writer.flushAtEnd()
  })
}
globalThis.document?.addEventListener('visibilitychange', () => {
  if (document.visibilityState === 'hidden') flushWrites()
})

/** The writes of one key, in order. Of a burst, only the last one is made. */
class KeyWriter {
  running: Promise<void> = Promise.resolve()
  /** Until the latest write is on its way to the database. */
  #sending: Promise<unknown> = Promise.resolve()
  readonly #namespace: string
  readonly #keyPath: string
  #waiting: (() => unknown) | undefined
  #timer: ReturnType<typeof setTimeout> | undefined
  /** When the first of the changes that wait must be on the disk. */
  #deadline: number | undefined
  /** What the database holds, if that is known. */
  #written: unknown
  #hasWritten = false

  constructor(namespace: string, keyPath: string) {
    this.#namespace = namespace
    this.#keyPath = keyPath
  }

  schedule(encode: () => unknown): void {
    this.#waiting = encode
    clearTimeout(this.#timer)
    const longDelay = LONG_DELAYS[this.#keyPath]
    this.#deadline ??= Date.now() + (longDelay ?? LONGEST_DELAY)
    const delay = Math.min(longDelay ?? DELAY, Math.max(0, this.#deadline - Date.now()))
    this.#timer = setTimeout(() => this.flush(), getEnv('PLAYWRIGHT_RUN') ? 0 : delay)
  }

  flush(): Promise<void> {
    return this.#writeAfter(this.running)
  }

  /** The answer to the write before comes too late for a page that ends. The database keeps the order. */
  flushAtEnd(): void {
    void this.#writeAfter(this.#sending)
  }

  rememberStored(stored: unknown): void {
    // What was read may be older than what was written meanwhile.
    if (!this.#hasWritten) this.#written = stored
  }

  /** The next write is whole. */
  forgetWritten(): void {
    this.#written = undefined
  }

  #writeAfter(earlier: Promise<unknown>): Promise<void> {
    const encode = this.#waiting
    if (encode && !isHeld) {
      this.#waiting = undefined
      this.#deadline = undefined
      clearTimeout(this.#timer)
      const sending = earlier.then(() => this.#send(encode))
      this.#sending = sending.catch(() => undefined)
      this.running = sending
        .then(async ({ value, answer }) => {
          await answer
          this.#written = value
        })
        .catch(error => {
          const key = { ns: this.#namespace, keyPath: this.#keyPath }
          appLogger.error('debouncedSetKey failed', key, error)
        })
    }
    return this.running
  }

  async #send(encode: () => unknown): Promise<{ value: unknown; answer?: Promise<void> }> {
    const { setKey, setKeys } = getWindowBridge().db
    this.#hasWritten = true
    const value = await encode()
    const before = this.#written
    this.#written = undefined
    if (!Array.isArray(before) || !Array.isArray(value)) {
      return { value, answer: setKey(this.#namespace, this.#keyPath, value) }
    }
    const changes = findChangedParts(this.#keyPath, before, value)
    return changes.length > 0 ? { value, answer: setKeys(this.#namespace, changes) } : { value }
  }
}
