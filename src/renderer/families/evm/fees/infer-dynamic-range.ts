import { BigNumber } from '#core/amounts/big-number.ts'

export type DynamicRange = {
  initial: BigNumber
  min: BigNumber
  max: BigNumber
  step: BigNumber
  /** How many values there are, both ends included. */
  steps: number
}

type Options = { minValue: BigNumber; maxValue: BigNumber; targetSteps?: number }

/**
 * Round values from one end to the other: each step is 1, 2 or 5 times a power of ten. Nothing when
 * both ends are the same.
 */
export function inferDynamicRange(
  value: BigNumber,
  { minValue, maxValue, targetSteps = 20 }: Options,
): DynamicRange | undefined {
  const step = findRoundStep(maxValue.minus(minValue).div(targetSteps).toNumber())
  if (!step) return undefined
  const [initial, min, max] = [value, minValue, maxValue].map(amount =>
    amount.div(step).integerValue(BigNumber.ROUND_CEIL).times(step),
  ) as [BigNumber, BigNumber, BigNumber]
  return { initial, min, max, step, steps: max.minus(min).div(step).toNumber() + 1 }
}

function findRoundStep(target: number): BigNumber | undefined {
  if (!(target > 0 && Number.isFinite(target))) return undefined
  const exponent = Math.floor(Math.log10(target))
  const rest = Math.log10(target) - exponent
  const divisor = rest < 0.3 ? 5 : rest < 0.7 ? 2 : 1
  return new BigNumber(10).pow(exponent).div(divisor)
}

/** The place of a value among those of the range. */
export function findRangeIndex({ min, max, steps }: DynamicRange, value: BigNumber): number {
  const index = Math.floor(value.minus(min).div(max.minus(min)).times(steps).toNumber())
  return Math.min(Math.max(index, 0), steps - 1)
}

export const isWithin = ({ min, max }: DynamicRange, value: BigNumber): boolean =>
  value.gte(min) && value.lte(max)

export const getRangeValue = ({ min, step }: DynamicRange, index: number): BigNumber =>
  min.plus(step.times(index))
