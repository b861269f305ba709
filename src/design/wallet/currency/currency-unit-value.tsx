import { type ComponentType, Fragment } from 'react'
import type { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { type AmountFormat, formatCurrencyUnit } from '#core/display/amount-text.ts'
import { useDiscreetMode, useDisplayLocale } from '../../host/host.ts'

export type CurrencyUnitValueProps = Omit<AmountFormat, 'locale' | 'discreet'> & {
  unit: Unit
  /** In the smallest unit. */
  value: BigNumber
  before?: string | undefined
  after?: string | undefined
  /** Draws the text. */
  component?: ComponentType<{ children: string }> | undefined
}

/** An amount as plain text. */
export function CurrencyUnitValue(props: CurrencyUnitValueProps) {
  const { unit, value, before = '', after = '', component: Component = Fragment, ...format } = props
  const locale = useDisplayLocale()
  const discreet = useDiscreetMode()
  const amount = formatCurrencyUnit(unit, value, { ...format, locale, discreet })
  return <Component>{before + amount + after}</Component>
}
