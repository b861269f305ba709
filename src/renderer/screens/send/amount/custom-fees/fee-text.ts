import type { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { parseCurrencyUnit } from '#core/display/amount-text.ts'

/** As the user would type it. */
export function writeFee(fee: BigNumber | null | undefined, { magnitude }: Unit): string {
  return fee?.isFinite() ? fee.shiftedBy(-magnitude).toFixed() : ''
}

/** Nothing for what is no number in this unit: a fee is never rounded behind the user's back. */
export function readFee(text: string, unit: Unit): BigNumber | undefined {
  const [, integer = '', decimals = ''] = /^(\d*)(?:[.,](\d*))?$/.exec(text.trim()) ?? []
  const isNumber = integer + decimals !== '' && decimals.length <= unit.magnitude
  return isNumber ? parseCurrencyUnit(unit, text) : undefined
}
