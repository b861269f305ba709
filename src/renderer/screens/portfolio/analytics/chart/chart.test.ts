import { expect, it } from 'vitest'
import type { FiatCurrency } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import { markExtremes } from '#renderer/screens/balance/chart/extremes.ts'
import { computeVariation } from '#renderer/screens/balance/chart/variation.ts'
import { buildTimeAxis, buildValueAxis } from './axes.ts'
import { makeUnitValueFormatter } from './value-formatters.ts'

it.each([
  [3, '1w', [0, 1, 2]],
  [100, '1d', [0, 14, 28, 42, 57, 71, 85, 99]],
  [100, '1w', [0, 25, 50, 74, 99]],
])('%d points over "%s" get their dates at %j', (count, selectedRange, ticks) => {
  const timestamps = Array.from({ length: count }, (_, index) => index * 10)
  const axis = buildTimeAxis({ timestamps, selectedRange, formatDate: String })
  expect(axis.ticks).toEqual(ticks)
  expect(axis.tickLabelFormatter(2)).toBe('20')
  expect(axis.tickLabelFormatter(count)).toBe('')
})

it('leaves room below the line, also when it is flat', () => {
  const { domain } = buildValueAxis()
  expect(domain({ min: 0, max: 240 })).toEqual({ min: -50, max: 240 })
  expect(domain({ min: 100, max: 100 }).min).toBeCloseTo(100 - (100 * 50) / 240)
})

it('marks the highest and the lowest value, but not on a flat line', () => {
  expect(markExtremes([5, 9, 2, 4], String).map(({ index, label }) => [index, label])).toEqual([
    [1, '9'],
    [2, '2'],
  ])
  expect(markExtremes([5, 5], String)).toEqual([])
})

it('knows no growth from nothing', () => {
  expect(computeVariation(0, 5)).toEqual({ percentage: 0, variationFiat: 5 })
  expect(computeVariation(4, 5, { percentageUnit: 'percentPoints' }).percentage).toBe(25)
})

it('writes whole dollars as dollars', () => {
  const { units } = findFiatCurrency('USD') as FiatCurrency
  expect(makeUnitValueFormatter(units[0], 'en')(1234.5)).toBe('$1,234.50')
})
