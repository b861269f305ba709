import { BigNumber } from '#core/amounts/big-number.ts'

/** A longer exponent would be no amount, but a number too long to write out. */
const FIGURE = /^\d*\.?\d+(e\d{1,2})?$/i

export function readPositiveAmount(text: string | undefined, magnitude = 0): BigNumber | undefined {
  if (!text || !FIGURE.test(text)) return undefined
  const amount = new BigNumber(text).shiftedBy(magnitude).integerValue(BigNumber.ROUND_DOWN)
  return amount.gt(0) ? amount : undefined
}
