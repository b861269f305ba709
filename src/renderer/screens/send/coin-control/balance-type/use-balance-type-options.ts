import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { useCalculateCountervalueCallback } from '#core/countervalues/use-countervalues.tsx'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { BalanceTypeConfig } from '#core/model/send-features.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { BalanceTypeOptionView } from './balance-type-screen.tsx'

export function useBalanceTypeOptions(
  account: AccountLike,
  parentAccount: Account | null | undefined,
  config: BalanceTypeConfig,
): BalanceTypeOptionView[] {
  const unit = useAccountUnit(account)
  const fiat = useAppSelector(counterValueCurrencySelector)
  const convert = useCalculateCountervalueCallback({ to: fiat })
  const write = useAmountWriter()
  const locale = useDisplayLocale()
  return config.getOptions({ account, parentAccount }).map(option => {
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
      updatedAt: option.updatedAt?.toLocaleString(locale, {
        dateStyle: 'medium',
        timeStyle: 'short',
      }),
      hasPendingBalance: !!option.hasPendingBalance,
      hideSubtitle: !!option.hideSubtitle,
    }
  })
}
