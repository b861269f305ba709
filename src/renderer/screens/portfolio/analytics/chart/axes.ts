const TICKS_OF_A_DAY = 8
const USUAL_TICKS = 5

type TimeAxisInput = {
  timestamps: readonly number[]
  /** The key of a chart range. */
  selectedRange: string
  formatDate(timestamp: number): string
}

/** A few dates at equal distances, the first and the last among them. */
export function buildTimeAxis({ timestamps, selectedRange, formatDate }: TimeAxisInput) {
  return {
    showLine: false,
    ticks: chooseTicks(timestamps.length, selectedRange === '1d' ? TICKS_OF_A_DAY : USUAL_TICKS),
    tickLabelFormatter(index: number | string) {
      const timestamp = timestamps[Number(index)]
      return timestamp === undefined ? '' : formatDate(timestamp)
    },
  }
}

function chooseTicks(count: number, wanted: number): number[] {
  if (count <= wanted) return Array.from({ length: count }, (_, index) => index)
  const distance = (count - 1) / (wanted - 1)
  return Array.from({ length: wanted }, (_, index) => Math.round(index * distance))
}

/** Leaves room below the lowest value: `margin` pixels of a chart as high as `height`. */
export function buildValueAxis(height = 240, margin = 50) {
  return {
    domain({ min, max }: { min: number; max: number }) {
      const spread = max - min || Math.abs(max) || 1
      return { min: min - (spread / height) * margin, max }
    },
  }
}
