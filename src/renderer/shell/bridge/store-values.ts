import { parseKeyPath, valueAt, withValueAt } from '#core/config/key-path.ts'
import { getWindowBridge } from './window-bridge.ts'

/** What this page knows of the main process's settings store: the state at its start and its own writes. */
let values: unknown

export function getStoreValue(key: string, namespace: string): unknown {
  const path = parseKeyPath(nameOf(key, namespace))
  const value = path && valueAt(readValues(), path)
  return isFilled(value) ? value : undefined
}

export async function setStoreValue(key: string, value: unknown, namespace: string): Promise<void> {
  const name = nameOf(key, namespace)
  const path = parseKeyPath(name)
  if (path) values = withValueAt(readValues(), path, value)
  await getWindowBridge().store.set(name, value)
}

export async function resetStoreValues(): Promise<void> {
  values = {}
  await getWindowBridge().store.clear()
}

function readValues(): unknown {
  values ??= getWindowBridge().bootstrap.store
  return values
}

function nameOf(key: string, namespace: string): string {
  return `${namespace}-${key}`
}

/** Callers keep texts, lists and records; whatever else is there counts as missing. */
function isFilled(value: unknown): boolean {
  if (typeof value === 'string') return value !== ''
  return typeof value === 'object' && value !== null && Object.keys(value).length > 0
}
