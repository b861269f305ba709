import type { Account } from '#core/model/account.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

/** A dialog may be open while a sync, or the device, tells more. */
export const useLatestAccount = (opened: Account): Account =>
  useAppSelector(accountsSelector).find(({ id }) => id === opened.id) ?? opened
