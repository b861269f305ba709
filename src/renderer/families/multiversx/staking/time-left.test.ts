import { expect, test } from 'vitest'
import { formatTimeLeft } from './time-left.tsx'

test.each([
  [90_061, '1d : 1h : 1m : 1s'],
  [3600, '1h : 0s'],
  [59, '59s'],
  [864_000, '10d : 0s'],
])('%i seconds are written %s', (seconds, text) => {
  expect(formatTimeLeft(seconds)).toBe(text)
})
