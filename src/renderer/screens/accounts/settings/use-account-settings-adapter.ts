import { useMemo } from 'react'
import { getTagDerivationMode } from '#core/derivation/derivation-modes.ts'
import { selectAccountName, setAccountName } from '#core/wallet-state/account-names.ts'
import { walletStateSelector } from '#core/wallet-state/wallet-state.ts'
import { removeAccount, updateAccount } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { localeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { AccountSettingsAdapter } from './account-settings-adapter.ts'
import { useAccountsSyncPhase } from './use-accounts-sync-phase.ts'

/** Changes accounts in the store. */
export function useAccountSettingsAdapter(): AccountSettingsAdapter {
  const dispatch = useAppDispatch()
  const locale = useAppSelector(localeSelector)
  const accountNames = useAppSelector(state => walletStateSelector(state).accountNames)
  const isNameEditDisabled = useAccountsSyncPhase() === 'syncing'

  return useMemo(
    () => ({
      isNameEditDisabled,
      locale,
      getAccountName: account => selectAccountName(accountNames, account),
      getDerivationTag: ({ currency, derivationMode }) =>
        getTagDerivationMode(currency, derivationMode),
      renameAccount(account, name) {
        // A copy of the account, by which lists notice the new name.
        dispatch(updateAccount({ id: account.id }))
        dispatch(setAccountName(account.id, name))
      },
      removeAccount: account => void dispatch(removeAccount(account)),
    }),
    [dispatch, locale, accountNames, isNameEditDisabled],
  )
}
