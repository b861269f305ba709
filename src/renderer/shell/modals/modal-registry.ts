import type { ComponentType } from 'react'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import type { ModalEntries } from './modal-entries.ts'

const files = import.meta.glob<{ modals: ModalEntries }>('../../../**/modals.ts', { eager: true })

type Entry = ComponentType<Record<string, unknown>>

/**
 * What is drawn for each modal id. Only the host imports it: the modals import screens, and those
 * would close a cycle.
 */
export const modalRegistry: Readonly<Record<string, Entry>> = joinEntries(
  Object.values(files).map(({ modals }) => modals),
)

export function joinEntries(rooms: object[]): Record<string, Entry> {
  const registry: Record<string, Entry> = {}
  for (const [name, load] of rooms.flatMap(entries => Object.entries(entries))) {
    if (registry[name]) throw new Error(`two rooms have a modal "${name}"`)
    registry[name] = lazyPart(load)
  }
  return registry
}
