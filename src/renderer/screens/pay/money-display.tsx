import { BigNumber } from '#core/amounts/big-number.ts'
import { formatCurrencyUnitFragment } from '#core/display/amount-text.ts'
import { AmountDisplay, type AmountDisplayProps } from '#design/norva/amounts/amount-display.tsx'
import {
  counterValueCurrencySelector,
  discreetModeSelector,
  localeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

/** An amount of the user's money in large type. `value` is in its smallest unit. */
export function MoneyDisplay(props: Omit<AmountDisplayProps, 'formatter' | 'hidden'>) {
  const unit = useAppSelector(counterValueCurrencySelector).units[0]
  const locale = useAppSelector(localeSelector)
  const isDiscreet = useAppSelector(discreetModeSelector)
  return (
    <AmountDisplay
      {...props}
      hidden={isDiscreet}
      formatter={value =>
        formatCurrencyUnitFragment(unit, new BigNumber(value), { locale, showCode: true })
      }
    />
  )
}
