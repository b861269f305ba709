import { listTokenAccounts } from '#core/accounts/account-parts.ts'
import type { Account, AccountLike, TokenAccount } from '#core/model/account.ts'

export type AccountFilters = {
  filter?: ((account: Account) => boolean) | undefined
  /** Lists token accounts below the account that holds them. */
  withSubAccounts?: boolean | undefined
  subAccountFilter?: ((subAccount: TokenAccount) => boolean) | undefined
  /** Otherwise the user's setting decides. */
  enforceHideEmptySubAccounts?: boolean | undefined
}

export type AccountChoice = { account: AccountLike; parentAccount?: Account }

export function listAccountChoices(
  accounts: readonly Account[],
  { filter = () => true, withSubAccounts = false, ...subAccounts }: AccountFilters,
): AccountChoice[] {
  const { subAccountFilter = () => true, enforceHideEmptySubAccounts = false } = subAccounts
  const isListed = (subAccount: TokenAccount) =>
    subAccountFilter(subAccount) && !(enforceHideEmptySubAccounts && subAccount.balance.isZero())

  return accounts.filter(filter).flatMap((account): AccountChoice[] => [
    { account },
    ...(withSubAccounts ? listTokenAccounts(account).filter(isListed) : []).map(subAccount => ({
      account: subAccount,
      parentAccount: account,
    })),
  ])
}
