import { hasTokenAccountType } from '#core/accounts/account-parts.ts'
import type { Account, AccountLike } from '#core/model/account.ts'

/** Where the account receives; empty for a token account whose parent is gone. */
export function getAccountAddress(
  account: AccountLike,
  lookupParentAccount: (parentId: string) => Account | null | undefined,
): string {
  const holder = hasTokenAccountType(account) ? lookupParentAccount(account.parentId) : account
  return holder?.freshAddress ?? ''
}
