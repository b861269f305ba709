import { BigNumber } from '#core/amounts/big-number.ts'

/** So many percent of an amount, in whole units. */
export const takeShare = (amount: BigNumber, percent: number): BigNumber =>
  amount.times(percent).div(100).integerValue(BigNumber.ROUND_HALF_UP)
