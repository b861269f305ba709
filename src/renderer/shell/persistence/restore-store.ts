import { appLogger } from '#core/log/app-logger.ts'
import type { AppThunk } from '#renderer/shell/store/renderer-state.ts'
import type { StoredPart } from '#renderer/shell/store/stored-part.ts'
import { restorePart } from './keep-stored.ts'
import { storedPostOnboarding, storedRates, storedSettings, storedWallet } from './stored-parts.ts'

const slices = import.meta.glob<Record<string, unknown>>('../../../**/*.slice.ts', { eager: true })

const parts = [
  storedSettings,
  storedWallet,
  storedPostOnboarding,
  storedRates,
  ...Object.values(slices).flatMap(module => Object.values(module).filter(isStoredPart)),
] as StoredPart[]

/**
 * Everything that is stored and needs no password. Identities and accounts have readers of their
 * own. What cannot be taken over stays on the disk as it is.
 */
export function restoreStore(): AppThunk<Promise<void>> {
  return async dispatch => {
    await Promise.all(
      parts.map(part =>
        dispatch(restorePart(part)).catch(error =>
          appLogger.critical(error, 'stored data cannot be restored', { keyPath: part.keyPath }),
        ),
      ),
    )
  }
}

function isStoredPart(value: unknown): value is StoredPart {
  return value instanceof Object && 'keyPath' in value && 'select' in value && 'restore' in value
}
