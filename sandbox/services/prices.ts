import type { Market } from './markets.ts'
import { seededNumber } from './seeded-number.ts'

const HOUR = 3_600_000
const DAY = 24 * HOUR

/** How far a price wanders within each span of time, as a share of itself. */
const waves = [
  { span: 160 * DAY, swing: 0.45 },
  { span: 40 * DAY, swing: 0.16 },
  { span: 9 * DAY, swing: 0.06 },
  { span: 1.3 * DAY, swing: 0.018 },
  { span: 5 * HOUR, swing: 0.006 },
  { span: HOUR, swing: 0.0025 },
  { span: HOUR / 4, swing: 0.0012 },
]

/** The dollar price at any moment, always the same for the same moment. */
export function priceAt({ course, price, isStable }: Market, time: number): number {
  const steadiness = isStable ? 0.002 : 1
  const drift = waves.reduce(
    (sum, { span, swing }, layer) =>
      sum + swing * steadiness * wander(`${course} ${layer}`, time / span),
    0,
  )
  return price * Math.exp(drift)
}

/** A smooth curve between -1 and 1 through a chosen value at each whole position. */
function wander(seed: string, position: number): number {
  const from = Math.floor(position)
  const share = position - from
  const smooth = share * share * (3 - 2 * share)
  return seededNumber(seed, from) * (1 - smooth) + seededNumber(seed, from + 1) * smooth
}
