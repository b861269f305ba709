import { styled } from 'styled-components'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { useDiscreetMode, useDisplayLocale } from '../../host/host.ts'
import { Text, type TextProps } from '../layout/text.tsx'

export type FormattedAmountProps = TextProps & {
  /** In the smallest unit. */
  val: BigNumber | number
  unit: Unit
  showCode?: boolean | undefined
  alwaysShowSign?: boolean | undefined
  /** In discreet mode too. */
  alwaysShowValue?: boolean | undefined
  disableRounding?: boolean | undefined
  showAllDigits?: boolean | undefined
  /** Before the amount. */
  prefix?: string | undefined
}

/** An amount as text in a unit. */
export function FormattedAmount(props: FormattedAmountProps) {
  const { val, unit, showCode, alwaysShowSign, alwaysShowValue, ...rest } = props
  const { disableRounding, showAllDigits, prefix, ...text } = rest
  const locale = useDisplayLocale()
  const isDiscreet = useDiscreetMode()
  return (
    <AmountText {...text}>
      {prefix}
      {formatCurrencyUnit(unit, new BigNumber(val), {
        locale,
        showCode,
        alwaysShowSign,
        disableRounding,
        showAllDigits,
        discreet: isDiscreet && !alwaysShowValue,
      })}
    </AmountText>
  )
}

const AmountText = styled(Text)`
  white-space: nowrap;
  font-variant-numeric: tabular-nums;
`
