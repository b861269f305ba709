import type { Account } from '#core/model/account.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

/** Dialogs keep the account as it was when they were opened. */
export const useLatestAccount = (account: Account): Account =>
  useAppSelector(({ accounts }) => accounts.find(({ id }) => id === account.id)) ?? account
