import { expect, test } from 'vitest'
import type { ChartValue } from '../chart-context.ts'
import { type AxisConfig, createNumericScale, createXScale } from '../scales.ts'
import { computeAxisTicks } from './axis-ticks.ts'
import { computeLinePoints, drawLinePaths } from './line-paths.ts'

function drawLine(data: ChartValue[], xAxis: AxisConfig = {}, connectNulls = false) {
  const chart = {
    getXScale: () => createXScale(data.length, xAxis, [0, 10 * (data.length - 1)]),
    getYScale: () => createNumericScale([0, 10], {}, [100, 0]),
    getXAxisConfig: () => xAxis,
  }
  return drawLinePaths(computeLinePoints({ data, connectNulls }, chart), 'linear', 100)?.line
}

test('a line breaks at gaps, joins over them when told, and needs two values', () => {
  expect(drawLine([1, null, 3, 4])).toBe('M0,90ZM20,70L30,60')
  expect(drawLine([1, null, 3, 4], {}, true)).toBe('M0,90L20,70L30,60')
  expect(drawLine([null, 4, Number.NaN])).toBeUndefined()
  expect(drawLine([1, 2, 3], { data: ['Mon', 'Tue'] })).toBe('M0,90L10,80')
  expect(drawLine([1, 2, 3], { data: [] })).toBeUndefined()
  expect(drawLine([1, 2, 3], { data: [0, 15, 20] })).toBe('M0,90L15,80L20,70')
})

test('axis labels come from the texts of the data, its numbers or the scale', () => {
  const labelsOf = (config: AxisConfig, length: number, formatter?: (value: unknown) => string) => {
    const scale = createXScale(length, config, [0, 100])
    return scale && computeAxisTicks(scale, config, undefined, formatter).map(tick => tick.label)
  }
  expect(labelsOf({ data: ['Mon', 'Tue'] }, 2)).toEqual(['Mon', 'Tue'])
  expect(labelsOf({ data: ['Mon', 'Tue'], scaleType: 'band' }, 2)).toEqual(['Mon', 'Tue'])
  expect(labelsOf({ data: [5, 7] }, 2, day => `day ${day}`)).toEqual(['day 5', 'day 7'])
  expect(labelsOf({}, 11)).toEqual(['0', '2', '4', '6', '8', '10'])
})
