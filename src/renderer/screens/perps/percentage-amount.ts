import { BigNumber } from '#core/amounts/big-number.ts'

/** A share of what is available, rounded down. All of it leaves a reserve, such as for fees. */
export function computePercentageAmount(
  value: BigNumber.Value,
  ratio: number,
  decimals: number,
  reserve: BigNumber.Value = 0,
): number {
  const share = new BigNumber(value).times(ratio).minus(ratio === 1 ? reserve : 0)
  return BigNumber.max(share, 0).decimalPlaces(decimals, BigNumber.ROUND_DOWN).toNumber()
}
