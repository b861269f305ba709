import type { KeyboardEvent } from 'react'

const steps: Record<string, number> = { ArrowDown: 1, ArrowUp: -1 }

/** The arrow keys lead from the field into the panel below it, from row to row and back. */
export function stepThroughRows(
  event: KeyboardEvent,
  field: HTMLElement | null,
  panel: HTMLElement | null,
): void {
  const step = steps[event.key]
  if (!step || !field || !panel) return
  event.preventDefault()
  const stops = [field, ...panel.querySelectorAll<HTMLElement>('button, [role="button"]')]
  const next = stops.indexOf(document.activeElement as HTMLElement) + step
  stops[Math.min(Math.max(next, 0), stops.length - 1)]?.focus()
}

/** What Enter means while the user still types. */
export function openFirstRow(panel: HTMLElement | null): void {
  panel?.querySelector<HTMLElement>('[data-slot="list-item"]')?.click()
}
