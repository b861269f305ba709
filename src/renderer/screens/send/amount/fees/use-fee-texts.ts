import { getPayingCurrency } from '#core/accounts/account-parts.ts'
import { useCalculateCountervalueCallback } from '#core/countervalues/use-countervalues.tsx'
import type { Account } from '#core/model/account.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'
import { currencySettingsSelector } from '#renderer/shell/store/settings/currency-settings.ts'
import {
  counterValueCurrencySelector,
  localeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import {
  type FeeDisplayValues,
  getFeeDisplayValues,
  isFeeKnown,
} from '../../flow/currency/fee-display-values.ts'

/** The fee in the currency that pays it, and in the user's own. */
export function useFeeTexts(mainAccount: Account, status: TransactionStatus): FeeDisplayValues {
  const { estimatedFees } = status
  const currency = getPayingCurrency(mainAccount, status)
  const { unit } = useAppSelector(state => currencySettingsSelector(state.settings, currency))
  const fiat = useAppSelector(counterValueCurrencySelector)
  const convert = useCalculateCountervalueCallback({ to: fiat })
  return getFeeDisplayValues({
    mode: isFeeKnown(status) ? 'both' : 'crypto',
    estimatedFees,
    estimatedFeesCountervalue: convert(currency, estimatedFees),
    displayUnit: unit,
    fiatUnit: fiat.units[0],
    locale: useAppSelector(localeSelector),
  })
}
