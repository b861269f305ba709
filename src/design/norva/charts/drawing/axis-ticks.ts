import { type AxisConfig, type ChartScale, isBandScale, projectToPixel } from '../scales.ts'

export type TickLabelFormatter = (value: number | string) => string | number
export type AxisTick = { position: number; value: number; label: string }

const wantedTicks = 5

export function computeAxisTicks(
  scale: ChartScale,
  config: AxisConfig,
  ticks?: readonly number[],
  tickLabelFormatter?: TickLabelFormatter,
): AxisTick[] {
  return (ticks ?? chooseTicks(scale, config)).map(value => ({
    position: projectToPixel(scale, value),
    value,
    label: getTickLabel(value, config, tickLabelFormatter),
  }))
}

export function getTickLabel(
  value: number,
  { data = [] }: AxisConfig,
  tickLabelFormatter: TickLabelFormatter = source => source,
): string {
  const source = typeof data[0] === 'string' ? (data[value] ?? value) : value
  return `${tickLabelFormatter(source)}`
}

function chooseTicks(scale: ChartScale, { data = [] }: AxisConfig): number[] {
  if (data.length > 0) return hasNumbers(data) ? [...data] : [...data.keys()]
  return isBandScale(scale) ? scale.domain() : scale.ticks(wantedTicks)
}

const hasNumbers = (data: readonly (number | string)[]): data is readonly number[] =>
  typeof data[0] === 'number'
