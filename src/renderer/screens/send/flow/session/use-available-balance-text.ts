import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { useCalculateCountervalueCallback } from '#core/countervalues/use-countervalues.tsx'
import { getSendableBalance } from '#core/generic-bridge/reading/chain-balances.ts'
import type { AccountLike } from '#core/model/account.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useMaybeAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

/** What can be sent: in the user's own currency where there is a rate, else in the account's. */
export function useAvailableBalanceText(
  account: AccountLike | null | undefined,
  mode: 'fiat' | 'crypto' = 'fiat',
  balanceOverride?: BigNumber | null,
): string {
  const write = useAmountWriter()
  const unit = useMaybeAccountUnit(account)
  const fiat = useAppSelector(counterValueCurrencySelector)
  const convert = useCalculateCountervalueCallback({ to: fiat })
  if (!account || !unit) return ''

  const balance = balanceOverride ?? getSendableBalance(account)
  const countervalue = mode === 'fiat' ? convert(getAccountCurrency(account), balance) : undefined
  return countervalue ? write(fiat.units[0], countervalue) : write(unit, balance)
}
