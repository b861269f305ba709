import Color from 'color'
import fc from 'fast-check'
import { expect, test } from 'vitest'
import { hexToHsl } from './hex-to-hsl.ts'

test('colours in hue, saturation and lightness', () => {
  fc.assert(
    fc.property(fc.integer({ min: 0, max: 0xffffff }), value => {
      const color = `#${value.toString(16).padStart(6, '0')}`
      const { hue, saturation, lightness } = hexToHsl(color)
      const expected = Color(color).hsl().array()
      ;[hue, saturation, lightness].forEach((part, index) => {
        expect(Math.abs(part - (expected[index] ?? 0))).toBeLessThanOrEqual(0.5 + 1e-9)
      })
    }),
  )
  expect(hexToHsl('#e84142')).toEqual({ hue: 360, saturation: 78, lightness: 58 })
  expect(() => hexToHsl('#fff')).toThrow('could not parse hex color')
})
