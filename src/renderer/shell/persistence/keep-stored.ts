import { startAppListening } from '#renderer/shell/store/listeners.ts'
import type { AppThunk } from '#renderer/shell/store/renderer-state.ts'
import type { StoredPart } from '#renderer/shell/store/stored-part.ts'
import { getKey, setKey } from './database.ts'

const kept = new Set<string>()

/**
 * From now on, each change is written. It follows the reading: what was not read, because it is
 * locked or damaged, must not be replaced.
 */
export function keepStored({ keyPath, select }: Omit<StoredPart, 'restore'>): void {
  if (kept.has(keyPath)) return
  kept.add(keyPath)
  startAppListening({
    predicate: (_action, state, before) => select(state) !== select(before),
    effect: (_action, { getState }) => setKey('app', keyPath, select(getState())),
  })
}

/** False while the part is encrypted. */
export function restorePart<Stored>(part: StoredPart<Stored>): AppThunk<Promise<boolean>> {
  return async dispatch => {
    const stored = await getKey<Stored>('app', part.keyPath)
    if (typeof stored === 'string') return false
    const action = stored && part.restore(stored)
    if (action) dispatch(action)
    keepStored(part)
    return true
  }
}
