import type { ChartPoint } from '#design/norva/charts/drawing/chart-points.tsx'

/** Marks the highest and the lowest value, where they differ. */
export function markExtremes(
  values: readonly number[],
  format: (value: number) => string,
): ChartPoint[] {
  const lowest = values.reduce((best, value, index) => (value < at(values, best) ? index : best), 0)
  const highest = values.reduce(
    (best, value, index) => (value > at(values, best) ? index : best),
    0,
  )
  const [low, high] = [at(values, lowest), at(values, highest)]
  if (values.length < 2 || low === high) return []
  return [
    { index: highest, tone: 'success', label: format(high) },
    { index: lowest, tone: 'error', label: format(low), labelPosition: 'bottom' },
  ]
}

const at = (values: readonly number[], index: number) => values[index] ?? Number.NaN

/** The marks' labels stand above and below the line. */
export const chartMargin = { top: 30, bottom: 30 }

/**
 * The line's colour: whether the value has risen or fallen over the range; 0.01 is one percent. Money that
 * came in or went out bends the line, but is no gain and no loss: where the two disagree, the colour takes
 * no side.
 */
export function getLineColor(
  change: number | null | undefined,
  values: readonly number[] = [],
): string {
  const rounded = Number((change ?? 0).toFixed(4)) // as it is written beside the line
  const isContradicted = rounded * ((values.at(-1) ?? 0) - (values[0] ?? 0)) < 0
  const tone = !rounded || isContradicted ? 'muted' : rounded > 0 ? 'success' : 'error'
  return `var(--background-${tone}-strong)`
}
