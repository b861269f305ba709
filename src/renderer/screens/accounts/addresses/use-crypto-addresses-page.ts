import { useMemo, useState } from 'react'
import { useNavigate } from 'react-router'
import {
  flattenAccounts,
  getAccountCurrency,
  hasTokenAccountType,
} from '#core/accounts/account-parts.ts'
import { setCurrentRouteName, track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useWallet40Flags } from '#core/feature-flags/use-feature.tsx'
import type { Account, AccountLike } from '#core/model/account.ts'
import { walletStateSelector } from '#core/wallet-state/wallet-state.ts'
import { useOpenAssetFlow } from '#renderer/screens/asset-picker/opening/use-open-asset-flow.ts'
import { getAccountUrl } from '#renderer/shell/routes/account-paths.ts'
import { getCryptoAddressesBackPath } from '#renderer/shell/routes/back-path.ts'
import { getAccountsEntryRoute } from '#renderer/shell/routes/side-bar-routes.ts'
import { useBackNavigation } from '#renderer/shell/routes/use-back-navigation.ts'
import { useSortedFlatAccounts } from '#renderer/shell/store/accounts/account-order.ts'
import { matchesAccountSearch } from '#renderer/shell/store/accounts/account-search.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { hideEmptyTokenAccountsSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'
import { byAccountValueSelector } from '../account-value.ts'

/** For analytics. */
export const ACCOUNTS_PAGE_NAME = 'Accounts'

const addAccount = { location: 'add_account' }

export type CryptoAddressesViewModel = ReturnType<typeof useCryptoAddressesPage>

export function useCryptoAddressesPage() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { getState } = useAppStore()
  const { shouldDisplayAssetSection } = useWallet40Flags('desktop')
  const { openAssetFlow } = useOpenAssetFlow(addAccount, 'Cryptos')
  const [searchValue, setSearchText] = useState('')

  return {
    ...useBackNavigation(getCryptoAddressesBackPath),
    searchValue,
    setSearchValue(query: string) {
      const isOfCoin = namesHeldCurrency(accountsSelector(getState()), query)
      void track('search_query', { query: isOfCoin ? query : '', page: ACCOUNTS_PAGE_NAME })
      setSearchText(query)
    },
    rows: useAddressRows(searchValue),
    emptyTableMessage: t(
      searchValue.trim()
        ? 'cryptoAddresses.table.emptySearchState'
        : 'cryptoAddresses.table.emptyState',
    ),
    lookupParentAccount: (id: string) => findAccount(accountsSelector(getState()), id),
    onAddAddressClick() {
      void track('button_clicked', { button: 'add_account', page: ACCOUNTS_PAGE_NAME })
      openAssetFlow()
    },
    onAccountClick(account: AccountLike, parentAccount?: Account) {
      setCurrentRouteName(ACCOUNTS_PAGE_NAME)
      void track('account_clicked', {
        page: ACCOUNTS_PAGE_NAME,
        currency: getAccountCurrency(account).name,
      })
      const isOrphan = hasTokenAccountType(account) && !parentAccount
      void navigate(
        isOrphan
          ? getAccountsEntryRoute(shouldDisplayAssetSection)
          : getAccountUrl(account.id, parentAccount?.id),
      )
    },
  }
}

/** With aggregated assets an account stands for its tokens too; otherwise each has its own row. */
function useAddressRows(search: string): AccountLike[] {
  const { shouldDisplayAggregatedAssets } = useWallet40Flags('desktop')
  const accounts = useAppSelector(accountsSelector)
  const walletState = useAppSelector(walletStateSelector)
  const compare = useAppSelector(byAccountValueSelector)
  const flatAccounts = useSortedFlatAccounts({
    enforceHideEmptySubAccounts: useAppSelector(hideEmptyTokenAccountsSelector),
  })

  return useMemo(() => {
    if (shouldDisplayAggregatedAssets)
      return accounts
        .toSorted(compare)
        .filter(account => matchesAccountSearch(walletState, search, account, true))
    return flatAccounts.filter(account => {
      const parent = hasTokenAccountType(account) && findAccount(accounts, account.parentId)
      const parentAddress = parent ? parent.freshAddress : ''
      return matchesAccountSearch(walletState, search, account, false, parentAddress)
    })
  }, [shouldDisplayAggregatedAssets, accounts, flatAccounts, walletState, compare, search])
}

/** Anything else is perhaps an address, or what the user calls an account. */
function namesHeldCurrency(accounts: readonly Account[], query: string): boolean {
  const text = query.trim().toLowerCase()
  return flattenAccounts(accounts)
    .map(getAccountCurrency)
    .some(({ name, ticker }) => `${name}|${ticker}`.toLowerCase().includes(text))
}

const findAccount = (accounts: Account[], id: string) => accounts.find(account => account.id === id)
