import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'

/** One of its own: each start reads what stands in "app". */
const NAMESPACE = 'app-data'

const db = () => getWindowBridge().db
const pathOf = (key: string) => key.replaceAll('.', '\\.')

// What a device loses for a while, and gets back. Earlier versions kept it in the browser's local storage,
// which reaches the disk later, and a full one never.

export const readKept = async (key: string): Promise<unknown> =>
  (await db().getKey(NAMESPACE, pathOf(key))) ?? JSON.parse(localStorage.getItem(key) ?? 'null')

/** Settles once it is on the disk. Without a value, nothing is kept any more. */
export async function keep(key: string, value?: unknown): Promise<void> {
  await db().setKey(NAMESPACE, pathOf(key), value)
  localStorage.removeItem(key)
}
