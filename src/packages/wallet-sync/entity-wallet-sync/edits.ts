import { z } from 'zod'

/** The last edit of something that installations share. `at` is in milliseconds since the epoch. */
export type Edit<Value = unknown> = {
  value: Value
  at: number
  /** The user removed it. The value stays: an edit made at the same time elsewhere may revive it. */
  removed?: boolean
}
export type Edits<Value = unknown> = Readonly<Record<string, Edit<Value>>>

const CENTURY = 100 * 365 * 24 * 60 * 60 * 1000

/**
 * Clocks may be wrong by years. But after an edit from the end of all numbers none could come: one
 * member would stop the sync of everybody for good.
 */
export function editsSchema<Value>(value: z.ZodType<Value>): z.ZodType<Edits<Value>> {
  const isPossible = (at: number) => at < Date.now() + CENTURY
  const at = z.number().int().nonnegative().refine(isPossible)
  return z.record(z.string(), z.object({ value, at, removed: z.boolean().optional() }))
}

/**
 * Of each entry the later edit. What one side lacks was never removed: it may be locked, damaged,
 * or not yet known there. The result is `mine` itself when there is nothing new.
 */
export function joinEdits<Value>(mine: Edits<Value>, theirs: Edits<Value>): Edits<Value> {
  const news = Object.entries(theirs).filter(([key, edit]) => isLater(edit, mine[key]))
  return news.length > 0 ? { ...mine, ...Object.fromEntries(news) } : mine
}

export function enterEdits<Value>(
  edits: Edits<Value>,
  entered: Readonly<Record<string, Omit<Edit<Value>, 'at'>>>,
  now = Date.now(),
): Edits<Value> {
  // The clocks of installations differ: an edit comes after all that could be seen when it was made.
  const latest = Object.values(edits).reduce((latest, edit) => Math.max(latest, edit.at), 0)
  const at = Math.max(now, latest + 1)
  const stamped = Object.entries(entered).map(([key, edit]) => [key, { ...edit, at }])
  return { ...edits, ...Object.fromEntries(stamped) }
}

/** What was there before anybody kept times. It overrules nothing. */
export function withUnstamped<Value>(
  edits: Edits<Value>,
  values: Readonly<Record<string, Value>>,
): Edits<Value> {
  const unknown = Object.entries(values).filter(([key]) => !edits[key])
  if (unknown.length === 0) return edits
  return { ...edits, ...Object.fromEntries(unknown.map(([key, value]) => [key, { value, at: 0 }])) }
}

export function isLater(edit: Edit, other: Edit | undefined): boolean {
  if (!other || edit.at !== other.at) return !other || edit.at > other.at
  // Any order will do, as long as all agree on it.
  return JSON.stringify(edit) > JSON.stringify(other)
}
