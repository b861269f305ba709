import {
  flattenAccounts,
  getAccountCurrency,
  hasTokenAccountType,
} from '#core/accounts/account-parts.ts'
import type { AccountLike } from '#core/model/account.ts'

/** The accounts that hold a currency and can be used now, the largest balance first. */
export function getAvailableAccountsById(
  currencyId: string,
  accounts: readonly AccountLike[],
): AccountLike[] {
  return flattenAccounts(accounts)
    .filter(account => getAccountCurrency(account).id === currencyId && isReady(account))
    .sort((a, b) => b.balance.comparedTo(a.balance) ?? 0)
}

function isReady(account: AccountLike): boolean {
  return hasTokenAccountType(account) || account.readiness?.ready !== false
}
