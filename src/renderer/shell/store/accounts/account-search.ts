import { hasTokenAccountType, listTokenAccounts } from '#core/accounts/account-parts.ts'
import type { AccountLike } from '#core/model/account.ts'
import { selectAccountName } from '#core/wallet-state/account-names.ts'
import type { WalletState } from '#core/wallet-state/wallet-state.ts'

/** By ticker, currency, name or address. A token account is found by its parent's address. */
export function matchesAccountSearch(
  walletState: Pick<WalletState, 'accountNames'>,
  search: string,
  account: AccountLike,
  includeSubAccounts = false,
  parentAddress = '',
): boolean {
  if (!search) return true
  const isToken = hasTokenAccountType(account)
  const { ticker, name } = isToken ? account.token : account.currency
  const address = isToken ? parentAddress : account.freshAddress
  const text = [ticker, name, selectAccountName(walletState.accountNames, account), address]
  if (text.join('|').toLowerCase().includes(search.toLowerCase())) return true
  return (
    includeSubAccounts &&
    listTokenAccounts(account).some(tokenAccount =>
      matchesAccountSearch(walletState, search, tokenAccount, false, address),
    )
  )
}
