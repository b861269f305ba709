import { createSelector } from '@reduxjs/toolkit'
import { flattenAccounts, getAccountCurrency } from '#core/accounts/account-parts.ts'
import { selectCountervaluesState } from '#core/countervalues/countervalues.ts'
import { calculateAmount } from '#core/countervalues/rates.ts'
import type { AccountLike } from '#core/model/account.ts'
import { createComparatorSelector } from '#renderer/shell/store/accounts/account-order.ts'
import {
  blacklistedTokenIdsSelector,
  counterValueCurrencySelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'

/** The account and its token accounts, without the tokens that the user hid. */
export function listShownHoldings(
  account: AccountLike,
  hiddenTokenIds: readonly string[],
): AccountLike[] {
  return flattenAccounts([account]).filter(
    holding => holding === account || !hiddenTokenIds.includes(getAccountCurrency(holding).id),
  )
}

/**
 * Tells what an account and its tokens are worth, in the smallest unit; nothing without any price. It
 * stays the same until that may have changed.
 */
export const accountWorthSelector = createSelector(
  [selectCountervaluesState, counterValueCurrencySelector, blacklistedTokenIdsSelector],
  (rates, to, hiddenTokenIds) => (account: AccountLike) => {
    const values = listShownHoldings(account, hiddenTokenIds).flatMap(
      holding =>
        calculateAmount(rates, { from: getAccountCurrency(holding), to }, holding.balance) ?? [],
    )
    return values.length === 0 ? undefined : values.reduce((sum, value) => sum + Number(value), 0)
  },
)

/** For rows that show this value. */
export const byAccountValueSelector = createComparatorSelector(accountWorthSelector)
