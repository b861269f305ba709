import { createSafeContext } from '#design/norva/foundations/safe-context.tsx'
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

export const [AddressRowActionsProvider, useAddressRowActions] =
  createSafeContext<AddressRowActions>('AddressTable')
