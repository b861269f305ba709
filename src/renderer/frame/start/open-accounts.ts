import { fetchAccounts } from '#renderer/shell/persistence/accounts/account-actions.ts'
import { hasBeenDecrypted, hasEncryptionKey } from '#renderer/shell/persistence/database.ts'
import { lockApp, setHasPassword } from '#renderer/shell/store/application.slice.ts'
import type { AppThunk } from '#renderer/shell/store/renderer-state.ts'

/** Loads the accounts, or asks for the password that they are behind. */
export function openAccounts(): AppThunk<Promise<void>> {
  return async dispatch => {
    const [isOpen, hasPassword] = await Promise.all([hasBeenDecrypted(), hasEncryptionKey()])
    dispatch(setHasPassword(hasPassword))
    if (isOpen) await dispatch(fetchAccounts())
    else dispatch(lockApp())
  }
}
