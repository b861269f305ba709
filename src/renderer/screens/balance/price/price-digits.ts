import type { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import type { AmountFormat } from '#core/display/amount-text.ts'

const SHOWN_DIGITS = 2

/** A price below one whole unit needs more decimals than money has, or it reads as nothing. */
export function getPriceDigits(unit: Unit, price: BigNumber): AmountFormat {
  const exponent = price.shiftedBy(-unit.magnitude).e ?? 0
  if (exponent >= 0) return {}
  const decimals = SHOWN_DIGITS - 1 - exponent
  return { disableRounding: true, subMagnitude: Math.max(1, decimals - unit.magnitude) }
}
