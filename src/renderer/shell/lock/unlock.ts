import { fetchAccounts } from '#renderer/shell/persistence/accounts/account-actions.ts'
import {
  hasBeenDecrypted,
  reload as lockDatabase,
  setEncryptionKey,
} from '#renderer/shell/persistence/database.ts'
import { unlockApp } from '#renderer/shell/store/application.slice.ts'
import type { AppThunk } from '#renderer/shell/store/renderer-state.ts'

/** Rejects when the password is wrong. After a start, the accounts can only be read now. */
export function unlock(password: string): AppThunk<Promise<void>> {
  return async dispatch => {
    const wasDecrypted = await hasBeenDecrypted()
    await setEncryptionKey(password)
    if (!wasDecrypted) {
      try {
        await dispatch(fetchAccounts())
      } catch (error) {
        await lockDatabase()
        throw error
      }
    }
    dispatch(unlockApp())
  }
}
