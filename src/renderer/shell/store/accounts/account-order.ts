import { createSelector } from '@reduxjs/toolkit'
import { useCallback } from 'react'
import {
  type AccountComparator,
  type GetAccountWorth,
  getAccountComparator,
} from '#core/accounts/account-order.ts'
import { getAccountCurrency, hasTokenAccountType } from '#core/accounts/account-parts.ts'
import { selectCountervaluesState } from '#core/countervalues/countervalues.ts'
import { calculateAmount } from '#core/countervalues/rates.ts'
import type { AccountLike } from '#core/model/account.ts'
import { walletStateSelector } from '#core/wallet-state/wallet-state.ts'
import type { RendererState } from '../renderer-state.ts'
import {
  counterValueCurrencySelector,
  orderAccountsSelector,
} from '../settings/settings-selectors.ts'
import { useAppSelector, useAppStore } from '../use-store.ts'
import { flattenedAccountsSelector } from './account-selectors.ts'
import { reorderAccounts } from './accounts.slice.ts'

/** Starred accounts, then the others, each in the order that the user chose. */
export const createComparatorSelector = (selectWorth: (state: RendererState) => GetAccountWorth) =>
  createSelector(
    [
      orderAccountsSelector,
      (state: RendererState) => walletStateSelector(state).accountNames,
      (state: RendererState) => walletStateSelector(state).starredAccountIds,
      selectWorth,
    ],
    (order, names, starredIds, getWorth): AccountComparator => {
      const compare = getAccountComparator(order, names, getWorth)
      const starred = new Set(starredIds)
      return (a, b) => Number(starred.has(b.id)) - Number(starred.has(a.id)) || compare(a, b)
    },
  )

const accountsSortComparatorSelector = createComparatorSelector(
  createSelector(
    [selectCountervaluesState, counterValueCurrencySelector],
    (rates, to): GetAccountWorth =>
      account =>
        calculateAmount(rates, { from: getAccountCurrency(account), to }, account.balance),
  ),
)

/** It stays the same until names, prices, stars or the choice change. */
export function useAccountsSortComparator(): AccountComparator {
  return useAppSelector(accountsSortComparatorSelector)
}

/** Gives a function that puts the accounts, and the tokens in each, into the chosen order. */
export function useAccountsOrderRefresh(): () => void {
  const { dispatch, getState } = useAppStore()
  return useCallback(
    () => void dispatch(reorderAccounts(accountsSortComparatorSelector(getState()))),
    [dispatch, getState],
  )
}

const accountsWithoutEmptyTokensSelector = createSelector([flattenedAccountsSelector], accounts =>
  accounts.filter(account => !hasTokenAccountType(account) || !account.balance.isZero()),
)

/** Each account followed by its token accounts, in the order of the store. */
export function useSortedFlatAccounts({ enforceHideEmptySubAccounts = false } = {}): AccountLike[] {
  return useAppSelector(
    enforceHideEmptySubAccounts ? accountsWithoutEmptyTokensSelector : flattenedAccountsSelector,
  )
}
