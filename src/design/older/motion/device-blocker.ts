import { useLayoutEffect, useSyncExternalStore } from 'react'

let blockers = 0
const listeners = new Set<() => void>()

/** While it is on the page, an exchange with the device is under way and drawers stay open. */
export function DeviceBlocker(): null {
  useLayoutEffect(() => {
    count(1)
    return () => count(-1)
  }, [])
  return null
}

function count(change: 1 | -1) {
  blockers += change
  for (const listener of listeners) listener()
}

/** Whether a `DeviceBlocker` is mounted anywhere. */
export const isDeviceBlocked = (): boolean => blockers > 0
export const useDeviceBlocked = (): boolean => useSyncExternalStore(subscribe, isDeviceBlocked)

function subscribe(listener: () => void) {
  listeners.add(listener)
  return () => listeners.delete(listener)
}
