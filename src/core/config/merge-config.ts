type ConfigRecord = Record<string, unknown>

// Values come as JSON from outside: these keys would reach the prototypes of our own records.
const refusedKeys = new Set(['__proto__', 'constructor', 'prototype'])

/** Lays one value over another: records member by member, everything else as a whole. */
export function mergeConfig(base: unknown, over: unknown): unknown {
  if (over === undefined) return base
  if (!isRecord(base) || !isRecord(over)) return over
  const merged = { ...base }
  for (const [key, value] of Object.entries(withSafeKeys(over))) {
    merged[key] = mergeConfig(base[key], value)
  }
  return merged
}

export function withSafeKeys(record: ConfigRecord): ConfigRecord {
  return Object.fromEntries(Object.entries(record).filter(([key]) => !refusedKeys.has(key)))
}

export function isRecord(value: unknown): value is ConfigRecord {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}
