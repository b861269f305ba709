import { stableStringify } from '#core/encoding/stable-json.ts'

export type CacheOptions = {
  /** Milliseconds for which a result is used again. */
  ttl?: number
  /** Beyond this number of keys, the ones that were asked for longest ago are dropped. */
  max?: number
}

export type CachedFunction<Arguments extends unknown[], Result> = {
  (...args: Arguments): Promise<Result>
  /** The result that a call would get, if it is there already. */
  peek(...args: Arguments): Result | undefined
  /** Computes anew, and keeps the new result. */
  force(...args: Arguments): Promise<Result>
  hydrate(key: string, value: Result): void
  clear(key: string): void
  reset(): void
}

type Entry<Result> = { result: Promise<Result>; value?: Result; expiresAt: number }

/** Calls with one key share one run of the function. A failure is not kept. */
export function createAsyncCache<Arguments extends unknown[], Result>(
  compute: (...args: Arguments) => Promise<Result>,
  keyOf: (...args: Arguments) => string = (...args) => stableStringify(args),
  { ttl = 5 * 60 * 1000, max = 100 }: CacheOptions = {},
): CachedFunction<Arguments, Result> {
  // In the order of use: a Map keeps the order in which its keys were set.
  const entries = new Map<string, Entry<Result>>()

  const keep = (key: string, result: Promise<Result>) => {
    const entry: Entry<Result> = { result, expiresAt: Date.now() + ttl }
    entries.delete(key)
    entries.set(key, entry)
    if (entries.size > max) entries.delete(entries.keys().next().value as string)
    return entry
  }

  const isFresh = ({ expiresAt }: Entry<Result>) => {
    const rest = expiresAt - Date.now()
    return rest > 0 && rest <= ttl // more is left when the clock was set back
  }

  const peek = (...args: Arguments) => {
    const entry = entries.get(keyOf(...args))
    return entry && isFresh(entry) ? entry.value : undefined
  }

  const force = (...args: Arguments) => {
    const key = keyOf(...args)
    const entry = keep(key, compute(...args))
    entry.result.then(
      value => {
        entry.value = value
      },
      () => {
        if (entries.get(key) === entry) entries.delete(key)
      },
    )
    return entry.result
  }

  const cached = (...args: Arguments) => {
    const key = keyOf(...args)
    const entry = entries.get(key)
    if (!entry || !isFresh(entry)) return force(...args)
    entries.delete(key)
    entries.set(key, entry)
    return entry.result
  }

  return Object.assign(cached, {
    peek,
    force,
    hydrate: (key: string, value: Result) => {
      keep(key, Promise.resolve(value)).value = value
    },
    clear: (key: string) => void entries.delete(key),
    reset: () => entries.clear(),
  })
}

/** Whoever calls while the same is being asked already gets that answer. None is kept. */
export function shareCalls<Arguments extends unknown[], Result>(
  call: (...args: Arguments) => Promise<Result>,
  keyOf: (...args: Arguments) => string,
): (...args: Arguments) => Promise<Result> {
  const running = new Map<string, Promise<Result>>()
  return (...args) => {
    const key = keyOf(...args)
    const result = running.get(key) ?? call(...args).finally(() => running.delete(key))
    running.set(key, result)
    return result
  }
}
