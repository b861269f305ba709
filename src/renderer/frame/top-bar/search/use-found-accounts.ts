import { useMemo } from 'react'
import type { Account } from '#core/model/account.ts'
import { walletStateSelector } from '#core/wallet-state/wallet-state.ts'
import { hasScreen } from '#renderer/shell/routes/route-table.ts'
import { matchesAccountSearch } from '#renderer/shell/store/accounts/account-search.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useSearch } from './search-context.ts'

const MOST_ACCOUNTS = 3

/** The user's own accounts that the typed text names, be it by their address. */
export function useFoundAccounts(): Account[] {
  const { query } = useSearch()
  const accounts = useAppSelector(accountsSelector)
  const { accountNames } = useAppSelector(walletStateSelector)
  return useMemo(
    () =>
      hasScreen('/account/one')
        ? accounts
            .filter(account => matchesAccountSearch({ accountNames }, query, account))
            .slice(0, MOST_ACCOUNTS)
        : [],
    [accounts, accountNames, query],
  )
}
