import { flattenAccounts, getAccountCurrency } from '#core/accounts/account-parts.ts'
import { selectCountervaluesState } from '#core/countervalues/countervalues.ts'
import { calculateAmount } from '#core/countervalues/rates.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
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

/** What the account and its tokens are worth, in the smallest unit; nothing without any price. */
export function accountValueSelector(
  state: RendererState,
  account: AccountLike,
): number | undefined {
  const to = counterValueCurrencySelector(state)
  const rates = selectCountervaluesState(state)
  const values = listShownHoldings(account, blacklistedTokenIdsSelector(state)).flatMap(
    holding =>
      calculateAmount(rates, { from: getAccountCurrency(holding), to }, holding.balance) ?? [],
  )
  return values.length === 0 ? undefined : values.reduce((sum, value) => sum + Number(value), 0)
}
