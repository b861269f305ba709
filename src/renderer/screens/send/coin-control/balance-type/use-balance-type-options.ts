import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { useCalculateCountervalueCallback } from '#core/countervalues/use-countervalues.tsx'
import type { AccountLike } from '#core/model/account.ts'
import type { BalanceTypeConfig } from '#core/model/send-features.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { BalanceTypeOptionView } from './balance-type-screen.tsx'

export function useBalanceTypeOptions(
  account: AccountLike,
  config: BalanceTypeConfig,
): BalanceTypeOptionView[] {
  const unit = useAccountUnit(account)
  const fiat = useAppSelector(counterValueCurrencySelector)
  const convert = useCalculateCountervalueCallback({ to: fiat })
  const write = useAmountWriter()
  return config.getOptions({ account }).map(option => {
    const { id, translationKey, balance, icon } = option
    const countervalue = balance && convert(getAccountCurrency(account), balance)
    return {
      id,
      translationKey,
      icon,
      formattedBalance: balance ? write(unit, balance) : '-',
      formattedCounterValue: countervalue ? write(fiat.units[0], countervalue) : '',
      isZero: !!balance?.isZero(),
      requiresSync: balance === null,
      hasPendingBalance: !!option.hasPendingBalance,
      hideSubtitle: !!option.hideSubtitle,
    }
  })
}
