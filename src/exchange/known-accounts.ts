import { getAccountAlias } from '#core/accounts/account-alias.ts'
import { flattenAccounts, hasTokenAccountType } from '#core/accounts/account-parts.ts'
import type { Account, AccountLike } from '#core/model/account.ts'

/** An account that whoever asks may know of. */
export type KnownAccount = {
  account: AccountLike
  /** Of a token account. */
  parentAccount?: Account
  /** The account itself, or the parent of a token account. */
  mainAccount: Account
}

/** Each account followed by its token accounts. */
export const listKnownAccounts = (accounts: readonly Account[]): KnownAccount[] =>
  accounts.flatMap(mainAccount =>
    flattenAccounts([mainAccount]).map(account => ({
      account,
      mainAccount,
      ...(hasTokenAccountType(account) && { parentAccount: mainAccount }),
    })),
  )

/** Apps name an account by its alias: its id holds the extended public key. */
export function resolveWalletApiAccountId<Known extends Pick<KnownAccount, 'account'>>(
  accounts: readonly Known[],
  walletApiId: string,
): Known | undefined {
  return accounts.find(({ account }) => getAccountAlias(account.id) === walletApiId)
}
