import { useCallback } from 'react'
import { getParentAccount } from '#core/accounts/account-parts.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { getAvailableAccountsById } from '#exchange/available-accounts.ts'
import { useOpenAssetAndAccount } from '#renderer/screens/asset-picker/opening/use-open-asset-and-account.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'

type Choice = {
  /** The user picks among the accounts of all of them. */
  currencyIds: string[]
  /** Names the flow for the picker and for analytics. */
  useCase: string
  source?: string | undefined
  /** Gets no account when the user has none. Never called when the user cancels. */
  onAccount(account?: AccountLike, parentAccount?: Account): void
}

/** Finds the account for a trade, and asks only where there is a choice. */
export function useAccountChoice(): (choice: Choice) => void {
  const { getState } = useAppStore()
  const { openAssetAndAccount } = useOpenAssetAndAccount()
  return useCallback(
    ({ currencyIds, useCase, source, onAccount }) => {
      const accounts = accountsSelector(getState())
      const [currencyId = ''] = currencyIds
      const holders = getAvailableAccountsById(currencyId, accounts)
      if (currencyIds.length < 2 && holders.length < 2) {
        const [account] = holders
        return onAccount(account, account && getParentAccount(account, accounts))
      }
      openAssetAndAccount({
        currencies: currencyIds,
        areCurrenciesFiltered: true,
        useCase,
        flow: useCase,
        source,
        drawerConfiguration: {},
        onSuccess: onAccount,
      })
    },
    [getState, openAssetAndAccount],
  )
}
