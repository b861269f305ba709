import type { CSSProperties, ReactNode } from 'react'
import { BigNumber } from '#core/amounts/big-number.ts'
import { useCalculate } from '#core/countervalues/use-countervalues.tsx'
import type { Currency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useCounterValueCurrency, useExtraTrackingPair } from '../../host/host.ts'
import { FormattedAmount, type FormattedAmountProps } from '../../older/form/formatted-amount.tsx'
import { Text } from '../../older/layout/text.tsx'
import { Tooltip } from '../../older/tooltip/tooltip.tsx'

export type CounterValueProps = Omit<FormattedAmountProps, 'val' | 'unit' | 'prefix'> & {
  currency: Currency
  /** In the smallest unit of `currency`. */
  value: BigNumber | number
  /** Now by default. */
  date?: Date | undefined
  /** Shown in place of the converted value, if it is not 0. */
  counterValue?: BigNumber | number | null | undefined
  /** Stands where there is no rate. */
  placeholder?: ReactNode
  placeholderStyle?: CSSProperties | undefined
  prefix?: ReactNode
  suffix?: ReactNode
}

/** What an amount is worth in the user's own currency. */
export function CounterValue(props: CounterValueProps) {
  const { currency, value, date, counterValue, placeholder, placeholderStyle, ...rest } = props
  const { prefix, suffix, ...amount } = rest
  const to = useCounterValueCurrency()
  useExtraTrackingPair(currency, to)
  const converted = useCalculate({
    from: currency,
    to,
    value: new BigNumber(value).toNumber(),
    disableRounding: true,
    ...(date && { date }),
  })
  if (converted === undefined)
    return <NoCountervaluePlaceholder placeholder={placeholder} style={placeholderStyle} />

  const isGiven = counterValue && !new BigNumber(counterValue).isZero()
  return (
    <>
      {prefix}
      <FormattedAmount
        showCode
        {...amount}
        val={isGiven ? counterValue : converted}
        unit={to.units[0]}
      />
      {suffix}
    </>
  )
}

export type NoCountervaluePlaceholderProps = {
  placeholder?: ReactNode
  style?: CSSProperties | undefined
}

export function NoCountervaluePlaceholder(props: NoCountervaluePlaceholderProps) {
  const { placeholder, style } = props
  const { t } = useTranslation()
  return (
    <div style={{ lineHeight: '16px', ...style, maxHeight: 16 }}>
      <Tooltip content={t('errors.countervaluesUnavailable.title')}>
        <Text color="neutral.c60">{placeholder ?? '-'}</Text>
      </Tooltip>
    </div>
  )
}
