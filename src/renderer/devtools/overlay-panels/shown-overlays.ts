import { useSyncExternalStore } from 'react'
import { readLocal, writeLocal } from '#renderer/devtools/storage/local-values.ts'

const KEY = 'devtools.overlays'

export const overlays = {
  theme: { label: 'Theme switcher', description: 'Changes between the light and the dark theme.' },
  events: { label: 'Analytics events', description: 'Lists the events as they are sent.' },
  firmware: {
    label: 'Firmware updater',
    description: 'Shows the last seen device and the firmware that waits for it.',
  },
} as const
export type OverlayId = keyof typeof overlays

const listeners = new Set<() => void>()
let shown = readShown()

/** They lie above everything, so each stays away until somebody wants it. */
export function useShownOverlays(): string[] {
  return useSyncExternalStore(
    listener => {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
    () => shown,
  )
}

export function showOverlay(id: OverlayId, isShown: boolean): void {
  const others = shown.filter(other => other !== id)
  shown = isShown ? [...others, id] : others
  writeLocal(KEY, shown)
  for (const listener of listeners) listener()
}

function readShown(): string[] {
  const stored = readLocal(KEY)
  return Array.isArray(stored) ? stored : []
}
