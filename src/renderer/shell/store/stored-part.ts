import type { UnknownAction } from '@reduxjs/toolkit'
import type { RendererState } from './renderer-state.ts'

/**
 * A part of the store that outlives the page, under one key of the namespace "app". Files named
 * `*.slice.ts` may export theirs beside the slice: the start restores it.
 */
export type StoredPart<Stored = unknown> = {
  keyPath: string
  /** What is written. It must be the same object as long as nothing changed. */
  select(state: RendererState): unknown
  /** Takes over what was stored, if it is usable. */
  restore(stored: Stored): UnknownAction | undefined
  /** What the part starts with when nothing usable is stored. It is written at once. */
  begin?(): Promise<UnknownAction>
}
