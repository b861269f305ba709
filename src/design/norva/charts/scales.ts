import { type ScaleBand, type ScaleLinear, scaleBand, scaleLinear } from 'd3-scale'

/** Places a category, which is a data index or an axis value, on a band of its own. */
export type BandScale = ScaleBand<number>
export type NumericScale = ScaleLinear<number, number>
export type ChartScale = BandScale | NumericScale

export type Bounds = { min: number; max: number }

export type AxisConfig = {
  /** One value for each data index: numbers place the points, texts only label them. */
  data?: readonly (number | string)[]
  scaleType?: 'linear' | 'band'
  /** Widens or narrows what the axis shows; left out, the data fills it. */
  domain?(bounds: Bounds): Bounds
}

/** One for all, so that a chart without settings is not worked out anew with each drawing. */
export const plainAxis: AxisConfig = {}

export const isBandScale = (scale: ChartScale): scale is BandScale => 'bandwidth' in scale
export const isNumericScale = (scale: ChartScale): scale is NumericScale => 'invert' in scale

/** The pixel of a domain value; on a band scale the middle of its band. */
export const projectToPixel = (scale: ChartScale, value: number): number =>
  isBandScale(scale) ? (scale(value) ?? 0) + scale.bandwidth() / 2 : scale(value)

/** What stands for a data index on the X axis: its numeric axis value, else the index itself. */
export function getDomainValue(index: number, { data }: AxisConfig): number {
  const value = data?.[index]
  return typeof value === 'number' ? value : index
}

export function createXScale(
  dataLength: number,
  config: AxisConfig,
  range: [number, number],
): ChartScale | undefined {
  if (dataLength === 0) return undefined
  const values = Array.from({ length: dataLength }, (_, index) => getDomainValue(index, config))
  return config.scaleType === 'band'
    ? scaleBand(values, range)
    : createNumericScale(values, config, range)
}

export function createNumericScale(
  values: readonly number[],
  { domain = bounds => bounds }: AxisConfig,
  range: [number, number],
): NumericScale | undefined {
  if (values.length === 0) return undefined
  let min = Number.POSITIVE_INFINITY
  let max = Number.NEGATIVE_INFINITY
  for (const value of values) {
    min = Math.min(min, value)
    max = Math.max(max, value)
  }
  const bounds = domain({ min, max })
  return scaleLinear([bounds.min, bounds.max], range)
}
