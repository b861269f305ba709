import { scaleBand, scaleLinear } from 'd3-scale'
import fc from 'fast-check'
import { expect, test } from 'vitest'
import { findNearestIndex, snapToMagnet, sortMagnets } from './snapping.ts'

const pixels = fc.integer({ min: -50, max: 450 })

test('a magnet attracts within its radius, the nearest first and the left one of two', () => {
  const magnets = fc.uniqueArray(fc.integer({ min: 0, max: 40 }), { maxLength: 8 })
  fc.assert(
    fc.property(magnets, pixels, fc.integer({ min: 0, max: 60 }), (indices, pixelX, radius) => {
      const sortedMagnets = sortMagnets(new Set(indices), index => index * 10)
      const attracted = indices
        .map(index => ({ index, distance: Math.abs(index * 10 - pixelX) }))
        .filter(({ distance }) => radius > 0 && distance <= radius)
        .sort((one, other) => one.distance - other.distance || one.index - other.index)
      expect(snapToMagnet({ resolvedIndex: -1, pixelX, sortedMagnets, magnetRadius: radius })).toBe(
        attracted[0]?.index ?? -1,
      )
    }),
  )
})

test('the index nearest to the pointer', () => {
  const linear = scaleLinear([0, 9], [0, 90])
  const dates = scaleLinear([1000, 2000], [0, 100])
  const bands = scaleBand([0, 1, 2], [0, 90])

  expect([-20, 44, 45, 500].map(x => findNearestIndex(x, linear, {}, 10))).toEqual([0, 4, 5, 9])
  expect(findNearestIndex(10, linear, {}, 0)).toBe(0)
  const data = [1000, 1100, 2000]
  expect([4, 54, 56].map(x => findNearestIndex(x, dates, { data }, 3))).toEqual([0, 1, 2])
  expect([-5, 30, 31, 99].map(x => findNearestIndex(x, bands, {}, 3))).toEqual([0, 0, 1, 2])
})
