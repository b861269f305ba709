import type { BigNumber } from '#core/amounts/big-number.ts'
import { FeeTooHigh } from '#core/errors/coin-errors.ts'
import { defineError } from '#core/errors/typed-error.ts'

export const FeeOutOfOrdinary = defineError('FeeOutOfOrdinary')

/** All in the user's own currency. */
export type FeeInMoney = {
  fee: BigNumber | undefined
  /** What the fee is for; 0 when nothing but a call or a cancellation is sent. */
  amount: BigNumber | undefined
  /** What hardly any network ever asks for. */
  extreme: BigNumber | undefined
}

/** Whoever sends a million may not care about a fee that would shock others. */
const [WARNED_SHARE, SHARE_OF_EXTREMES] = [0.1, 0.005]

/**
 * What the coin itself says of the fee compares it with the amount, where both are of one kind. Money
 * compares all. Without a price, the coin's word counts alone.
 */
export function findFeeProblem(
  { fee, amount, extreme }: FeeInMoney,
  feeTooHigh: Error | undefined,
): Error | undefined {
  if (!fee) return feeTooHigh
  const isAbove = (share: number) => fee.gt(amount?.times(share) ?? 0)
  if (extreme && fee.gt(extreme) && isAbove(SHARE_OF_EXTREMES)) return new FeeOutOfOrdinary()
  if (amount?.gt(0) && isAbove(WARNED_SHARE)) return new FeeTooHigh()
  return feeTooHigh
}
