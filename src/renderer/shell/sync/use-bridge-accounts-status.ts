import type { Account } from '#core/model/account.ts'
import { useAccountsSyncStatus } from '#core/sync/use-bridge-sync.ts'

type KnownAccount = { account: Account; isUpToDate: boolean }

/** How the sync of these accounts stands, with the names to tell when it fails. */
export function useBridgeAccountsStatus(accounts: readonly KnownAccount[]) {
  const { allAccounts, accountsWithError, areAllAccountsUpToDate } = useAccountsSyncStatus(accounts)
  const tickers = new Set(accountsWithError.map(({ currency }) => currency.ticker))
  return {
    allAccounts,
    listOfErrorAccountNames: [...tickers].join('/'),
    areAllAccountsUpToDate,
  }
}
