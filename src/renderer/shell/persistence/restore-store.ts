import type { AppThunk } from '#renderer/shell/store/renderer-state.ts'
import type { StoredPart } from '#renderer/shell/store/stored-part.ts'
import { tryToRestore } from './keep-stored.ts'
import {
  storedPostOnboarding,
  storedRates,
  storedSettings,
  storedStablecoins,
  storedTrustchain,
  storedWallet,
} from './stored-parts.ts'

const slices = import.meta.glob<Record<string, unknown>>('../../../**/*.slice.ts', { eager: true })

const parts = [
  storedSettings,
  storedWallet,
  storedTrustchain,
  storedPostOnboarding,
  storedRates,
  storedStablecoins,
  ...Object.values(slices).flatMap(module => Object.values(module).filter(isStoredPart)),
] as StoredPart[]

/**
 * Everything that is stored and needs no password. Identities and accounts have readers of their
 * own.
 */
export function restoreStore(): AppThunk<Promise<void>> {
  return async dispatch => {
    await Promise.all(parts.map(part => dispatch(tryToRestore(part))))
  }
}

function isStoredPart(value: unknown): value is StoredPart {
  return value instanceof Object && 'keyPath' in value && 'select' in value && 'restore' in value
}
