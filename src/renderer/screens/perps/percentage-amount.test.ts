import { expect, it } from 'vitest'
import { computePercentageAmount } from './percentage-amount.ts'

it.each([
  [10.123456, 0.25, 2, 0, 2.53],
  [10, 0.75, 0, 9, 7],
  [10, 1, 2, 0.5, 9.5],
  [1, 1, 2, 3, 0],
])('of %s, the share %s with %i decimals and a reserve of %s is %s', (...values) => {
  const [value, ratio, decimals, reserve, amount] = values
  expect(computePercentageAmount(value, ratio, decimals, reserve)).toBe(amount)
})
