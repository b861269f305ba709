import { createSafeContext } from '../foundations/safe-context.tsx'
import type { CurveName } from './drawing/line-paths.ts'
import type { AxisConfig, ChartScale } from './scales.ts'

/** In pixels, inside the margins of the chart. */
export type DrawingArea = { x: number; y: number; width: number; height: number }

export type ChartValue = number | null | undefined

export type ChartSeries = {
  id: string
  /** One value for each index; whatever is no finite number is a gap. */
  data: readonly ChartValue[]
  label?: string
  stroke?: string
  curve?: CurveName
  connectNulls?: boolean
}

export type CartesianChartState = {
  drawingArea: DrawingArea
  getXScale(): ChartScale | undefined
  getYScale(): ChartScale | undefined
  getXAxisConfig(): AxisConfig
  getYAxisConfig(): AxisConfig
  seriesMap: ReadonlyMap<string, ChartSeries>
}

export const [CartesianChartProvider, useCartesianChart] =
  createSafeContext<CartesianChartState>('CartesianChart')

export const isValidValue = (value: ChartValue): value is number => Number.isFinite(value)
