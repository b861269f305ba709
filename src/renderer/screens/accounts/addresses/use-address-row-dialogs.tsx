import { type ReactNode, useMemo, useState } from 'react'
import { getDefaultAccountName, getStoredAccountName } from '#core/accounts/account-name.ts'
import { hasTokenAccountType } from '#core/accounts/account-parts.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { setAccountName } from '#core/wallet-state/account-names.ts'
import { useMaybeAccountName } from '#core/wallet-state/use-account-name.ts'
import { blacklistedTokenIdsSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { AccountSettingsDialog } from '../settings/account-settings-dialog.tsx'
import { useAccountSettingsAdapter } from '../settings/use-account-settings-adapter.ts'
import type { AddressRowActions } from './address-row-actions.ts'
import { EditAccountNameDialog } from './edit-account-name-dialog.tsx'

/** What the buttons of the rows do, and the dialogs that they open. */
export function useAddressRowDialogs(): { actions: AddressRowActions; dialogs: ReactNode } {
  const adapter = useAccountSettingsAdapter()
  const hiddenTokenIds = useAppSelector(blacklistedTokenIdsSelector)
  const settings = useDialogOf<Account>()
  const naming = useDialogOf<AccountLike>()
  const isSyncing = adapter.isNameEditDisabled
  const { open: onOpenSettings } = settings
  const { open: onEditName } = naming

  const actions = useMemo(
    () => ({ hiddenTokenIds, isSyncing, hasAccountSettings, onOpenSettings, onEditName }),
    [hiddenTokenIds, isSyncing, onOpenSettings, onEditName],
  )
  const dialogs = (
    <>
      {settings.subject && (
        <AccountSettingsDialog
          account={settings.subject}
          adapter={adapter}
          isOpen={settings.isOpen}
          onClose={settings.close}
        />
      )}
      {naming.subject && (
        <TokenAccountNaming
          key={naming.subject.id}
          account={naming.subject}
          isOpen={naming.isOpen}
          isSyncing={isSyncing}
          onClose={naming.close}
        />
      )}
    </>
  )
  return { actions, dialogs }
}

/** A token account lives with its parent, whose settings are its own. */
const hasAccountSettings = (account: AccountLike): account is Account =>
  !hasTokenAccountType(account)

/** The dialog keeps its subject while it fades away. */
function useDialogOf<Subject>() {
  const [state, setState] = useState<{ subject?: Subject; isOpen: boolean }>({ isOpen: false })
  const [actions] = useState({
    open: (subject: Subject) => setState({ subject, isOpen: true }),
    close: () => setState(state => ({ ...state, isOpen: false })),
  })
  return { ...state, ...actions }
}

type NamingProps = { account: AccountLike; isOpen: boolean; isSyncing: boolean; onClose(): void }

function TokenAccountNaming({ account, isOpen, isSyncing, onClose }: NamingProps) {
  const dispatch = useAppDispatch()
  const currentName = useMaybeAccountName(account) ?? ''
  const defaultName = getDefaultAccountName(account)
  return (
    <EditAccountNameDialog
      open={isOpen}
      onOpenChange={isOpen => !isOpen && onClose()}
      onConfirm={name => dispatch(setAccountName(account.id, getStoredAccountName(account, name)))}
      initialValue={currentName}
      suggestions={defaultName === currentName ? [] : [defaultName]}
      isSyncing={isSyncing}
    />
  )
}
