import { ClocksDiffer } from '#core/errors/coin-errors.ts'

/** In milliseconds: what the clocks of people's machines may be wrong by. */
export const CLOCK_TOLERANCE = 24 * 3_600_000

/**
 * For payments that end by the chain's time. A node that tells of the future could have one made long after
 * the wallet has given it up.
 */
export function checkChainTime(time: Date): void {
  if (time.getTime() > Date.now() + CLOCK_TOLERANCE) throw new ClocksDiffer()
}
