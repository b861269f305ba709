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

/** The first payment of an account also reveals its key, where the chain wants that. */
function isReady(account: AccountLike): boolean {
  if (hasTokenAccountType(account)) return true
  const { ready, reason } = account.readiness ?? { ready: true }
  return ready || reason === 'unrevealed'
}
