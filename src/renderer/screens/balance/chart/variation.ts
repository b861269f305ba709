export type Variation = { percentage: number; variationFiat: number }

type Options = { percentageUnit?: 'fraction' | 'percentPoints' }

/** From nothing there is no growth in per cent. */
export function computeVariation(
  start: number,
  end: number,
  { percentageUnit = 'fraction' }: Options = {},
): Variation {
  const variationFiat = end - start
  const ratio = start === 0 ? 0 : variationFiat / start
  return { percentage: percentageUnit === 'percentPoints' ? 100 * ratio : ratio, variationFiat }
}
