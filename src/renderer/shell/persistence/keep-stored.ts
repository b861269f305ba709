import { appLogger } from '#core/log/app-logger.ts'
import { startAppListening } from '#renderer/shell/store/listeners.ts'
import type { AppThunk } from '#renderer/shell/store/renderer-state.ts'
import type { StoredPart } from '#renderer/shell/store/stored-part.ts'
import { getKey, setKey } from './database.ts'

const kept = new Set<string>()

/**
 * From now on, each change is written. It follows the reading: what was not read, because it is
 * locked or damaged, must not be replaced.
 */
export function keepStored({ keyPath, select }: Pick<StoredPart, 'keyPath' | 'select'>): void {
  if (kept.has(keyPath)) return
  kept.add(keyPath)
  startAppListening({
    predicate: (_action, state, before) => select(state) !== select(before),
    effect: (_action, { getState }) => setKey('app', keyPath, select(getState())),
  })
}

const lockedParts = new Set<StoredPart>()

/** False while the part is encrypted: it then waits for `restoreLockedParts`. */
function restorePart<Stored>(part: StoredPart<Stored>): AppThunk<Promise<boolean>> {
  return async dispatch => {
    const stored = await getKey<Stored>('app', part.keyPath)
    if (typeof stored === 'string') {
      lockedParts.add(part as StoredPart)
      return false
    }
    lockedParts.delete(part as StoredPart)
    const action = stored && part.restore(stored)
    if (action) dispatch(action)
    keepStored(part)
    if (!action && part.begin) dispatch(await part.begin())
    return true
  }
}

/** What cannot be taken over stays on the disk as it is. */
export function tryToRestore(part: StoredPart): AppThunk<Promise<unknown>> {
  return dispatch =>
    dispatch(restorePart(part)).catch(error =>
      appLogger.critical(error, 'stored data cannot be restored', { keyPath: part.keyPath }),
    )
}

/** What the password was needed for, accounts excepted. */
export function restoreLockedParts(): AppThunk<Promise<void>> {
  return async dispatch => {
    for (const part of [...lockedParts]) await dispatch(tryToRestore(part))
  }
}
