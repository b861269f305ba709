import type { AccountLike } from '#core/model/account.ts'
import { hasTokenAccountType } from './account-parts.ts'

export const MAX_ACCOUNT_NAME_LENGTH = 50

export function getDefaultAccountName(account: AccountLike): string {
  if (hasTokenAccountType(account)) return account.token?.name ?? account.id
  return account.currency ? `${account.currency.name} ${account.index + 1}` : account.id
}

/** What a renaming stores: an empty name means the default one. */
export function getStoredAccountName(account: AccountLike, name: string): string {
  return normalizeAccountName(normalizeAccountName(name) || getDefaultAccountName(account))
}

export function normalizeAccountName(text: string): string {
  return text.replace(/\s+/g, ' ').trim().slice(0, MAX_ACCOUNT_NAME_LENGTH)
}
