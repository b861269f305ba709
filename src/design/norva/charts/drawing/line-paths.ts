import { area, type CurveFactory, curveLinear, curveMonotoneX, curveStep, line } from 'd3-shape'
import { type CartesianChartState, type ChartSeries, isValidValue } from '../chart-context.ts'
import { getDomainValue, isNumericScale, projectToPixel } from '../scales.ts'

const curves = {
  linear: curveLinear,
  /** Smooth, and never above or below the values that it joins. */
  monotone: curveMonotoneX,
  step: curveStep,
} satisfies Record<string, CurveFactory>

export type CurveName = keyof typeof curves

/** Without `y` the line is interrupted. */
type LinePoint = { x: number; y?: number }

type Chart = Pick<CartesianChartState, 'getXScale' | 'getYScale' | 'getXAxisConfig'>

export function computeLinePoints(
  { data, connectNulls = false }: Pick<ChartSeries, 'data' | 'connectNulls'>,
  { getXScale, getYScale, getXAxisConfig }: Chart,
): LinePoint[] {
  const xScale = getXScale()
  const yScale = getYScale()
  if (!xScale || !yScale || !isNumericScale(yScale)) return []

  const xAxis = getXAxisConfig()
  return data.slice(0, xAxis.data?.length).flatMap((value, index) => {
    const isValid = isValidValue(value)
    if (!isValid && connectNulls) return []
    const x = projectToPixel(xScale, getDomainValue(index, xAxis))
    return isValid ? { x, y: yScale(value) } : { x }
  })
}

/** Nothing for fewer than two values, which make no line. */
export function drawLinePaths(points: LinePoint[], curve: CurveName = 'monotone', bottom: number) {
  const isDrawn = ({ y }: LinePoint) => y !== undefined
  if (points.filter(isDrawn).length < 2) return undefined

  const x = (point: LinePoint) => point.x
  const y = (point: LinePoint) => point.y ?? bottom
  const linePath = line<LinePoint>(x, y).defined(isDrawn).curve(curves[curve])(points)
  const areaPath = area<LinePoint>(x, bottom, y).defined(isDrawn).curve(curves[curve])(points)
  return linePath && areaPath ? { line: linePath, area: areaPath } : undefined
}
