import { createContext, use } from 'react'
import type { Account, AccountLike } from '#core/model/account.ts'

/** What the cells of all rows share. */
export type AddressRowActions = {
  hiddenTokenIds: readonly string[]
  /** Nothing about an account can be changed meanwhile. */
  isSyncing: boolean
  onEditName(account: AccountLike): void
  hasAccountSettings(account: AccountLike): account is Account
  onOpenSettings(account: Account): void
}

export const AddressRowActionsContext = createContext<AddressRowActions | undefined>(undefined)

export function useAddressRowActions(): AddressRowActions {
  const actions = use(AddressRowActionsContext)
  if (!actions) throw new Error('the cells of an address row stand in its table')
  return actions
}
