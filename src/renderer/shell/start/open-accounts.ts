import { hasBeenDecrypted, hasEncryptionKey } from '../persistence/database.ts'
import { fetchAccounts } from '../store/actions/account-actions.ts'
import { lockApp, setHasPassword } from '../store/application.slice.ts'
import type { AppThunk } from '../store/renderer-state.ts'

/** Loads the accounts, or asks for the password that they are behind. */
export function openAccounts(): AppThunk<Promise<void>> {
  return async dispatch => {
    const [isOpen, hasPassword] = await Promise.all([hasBeenDecrypted(), hasEncryptionKey()])
    dispatch(setHasPassword(hasPassword))
    if (isOpen) await dispatch(fetchAccounts())
    else dispatch(lockApp())
  }
}
