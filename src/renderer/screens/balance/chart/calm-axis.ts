import type { AxisConfig } from '#design/norva/charts/scales.ts'

const LEAST_SPAN = 0.02

/** Shows at least 2% of the value: a calm day must not look like a fall. */
export const calmAxis: AxisConfig = {
  domain({ min, max }) {
    const missing = Math.max(0, LEAST_SPAN * max - (max - min))
    return { min: min - missing / 2, max: max + missing / 2 }
  },
}
