import { getTokenAccount } from '#core/accounts/token-accounts.ts'
import { type CryptoOrTokenCurrency, isTokenCurrency } from '#core/currencies/currency.ts'
import type { Account, AccountLike } from '#core/model/account.ts'

/** What is to be used or funded, once the account exists: for a token, the account's part of it. */
export function getAccountForCurrency(
  account: Account,
  currency: CryptoOrTokenCurrency,
): { account: AccountLike; parent?: Account } {
  return isTokenCurrency(currency)
    ? { account: getTokenAccount(account, currency), parent: account }
    : { account }
}
