import { type CryptoOrTokenCurrency, isTokenCurrency } from '#core/currencies/currency.ts'
import type { Account, TokenAccount } from '#core/model/account.ts'
import { getTokenAccount } from './token-accounts.ts'

export type AccountPair = { account: Account; subAccount: TokenAccount | null }

/** Every account that could hold the currency. Of a token, it may hold nothing yet. */
export function getAccountPairsForCurrency(
  currency: CryptoOrTokenCurrency,
  accounts: readonly Account[],
): AccountPair[] {
  const isToken = isTokenCurrency(currency)
  const networkId = isToken ? currency.parentCurrencyId : currency.id
  return accounts
    .filter(account => account.currency.id === networkId)
    .map(account => ({ account, subAccount: isToken ? getTokenAccount(account, currency) : null }))
}
