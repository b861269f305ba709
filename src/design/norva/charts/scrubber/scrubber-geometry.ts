import type { CartesianChartState, ChartValue, DrawingArea } from '../chart-context.ts'
import { chartLook } from '../chart-look.ts'
import { type AxisConfig, getDomainValue, isNumericScale, projectToPixel } from '../scales.ts'

export function getXPixelForIndex(
  index: number,
  getXScale: CartesianChartState['getXScale'],
  xAxis: AxisConfig,
): number | undefined {
  const scale = getXScale()
  return scale && projectToPixel(scale, getDomainValue(index, xAxis))
}

export function getYPixelForIndex(
  index: number,
  values: readonly ChartValue[] | undefined,
  getYScale: CartesianChartState['getYScale'],
): number | undefined {
  const scale = getYScale()
  const value = values?.[index]
  if (!scale || !isNumericScale(scale) || value === undefined || value === null) return undefined
  return scale(value)
}

/** What lies right of the scrubber's line; it also covers markers that reach over the edge. */
export function getScrubberOverlayRect(pixelX: number, { x, y, width, height }: DrawingArea) {
  const { overlayLineInset, overlayOffset } = chartLook.scrubber
  return {
    x: pixelX + overlayLineInset,
    y: y - overlayOffset,
    width: Math.max(0, x + width - pixelX - overlayLineInset + overlayOffset),
    height: height + 2 * overlayOffset,
  }
}
