import { dequal } from 'dequal'
import type { KeyChange } from '#bridge-scripts/ipc-channels.ts'

/** In the list of accounts: the entry, its data, and each field of that. */
const LEVELS = 3

/**
 * What to write for a stored list to become the new one. All accounts of a large wallet are 58 MB, and
 * a sync changes little more than its date in each.
 */
export function findChangedParts(
  keyPath: string,
  before: unknown,
  now: unknown,
  levels = LEVELS,
): KeyChange[] {
  if (before === now) return []
  const names = levels > 0 ? listNames(before, now) : undefined
  if (!names) return dequal(before, now) ? [] : [{ keyPath, value: now }]
  const [old, next] = [before, now] as Record<string, unknown>[]
  return names.flatMap(name =>
    findChangedParts(`${keyPath}.${name}`, old?.[name], next?.[name], levels - 1),
  )
}

/** Nothing when the two must be compared as a whole: also when a name is no plain step of a path. */
function listNames(before: unknown, now: unknown): string[] | undefined {
  if (!(before instanceof Object) || !(now instanceof Object)) return undefined
  const isShorter = Array.isArray(now) && Array.isArray(before) && now.length < before.length
  if (isShorter || Array.isArray(before) !== Array.isArray(now)) return undefined
  const names = Object.keys({ ...before, ...now })
  return names.every(name => /^\w+$/.test(name)) ? names : undefined
}
