import { z } from 'zod'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'

/** One of its own: each start reads what stands in "app". */
const NAMESPACE = 'app-data'

const db = () => getWindowBridge().db
const pathOf = (key: string) => key.replaceAll('.', '\\.')

// What a device loses for a while, and gets back. Earlier versions kept it in the browser's local storage,
// which reaches the disk later, and a full one never.

export async function readKept(key: string): Promise<unknown> {
  const stored = (await db().getKey(NAMESPACE, pathOf(key))) ?? null
  const text = localStorage.getItem(key)
  if (text === null) return stored
  if (stored === null) return JSON.parse(text)
  // Who goes back to an earlier version for a while leaves something newer there.
  const earlier = readIntact(text)
  return dateOf(earlier) > dateOf(stored) ? earlier : stored
}

const dateOf = (value: unknown): number =>
  z.object({ keptAt: z.number() }).safeParse(value).data?.keptAt ?? 0

function readIntact(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return null
  }
}

/** Settles once it is on the disk. Without a value, nothing is kept any more. */
export async function keep(key: string, value?: unknown): Promise<void> {
  await db().setKey(NAMESPACE, pathOf(key), value)
  localStorage.removeItem(key)
}
