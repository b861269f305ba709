import { expect, test } from 'vitest'
import { computeReward } from './stakes.ts'
import { computeApy } from './validators.ts'

const rate = (suiAmount: bigint, poolTokenAmount = 100n) => ({ suiAmount, poolTokenAmount })

test.each([
  ['grew', rate(100n), rate(110n), 100n],
  ['shrank', rate(110n), rate(100n), 0n],
  ['is empty', rate(0n), rate(110n), 0n],
  ['had just begun', rate(0n, 0n), rate(110n), 100n],
])('the reward of a stake whose pool %s', (_name, then, now, expected) => {
  expect(computeReward({ principal: 1000n }, then, now)).toBe(expected)
})

test.each([
  ['5 % in a year', rate(100n), rate(105n), 365, 0.05],
  ['5 % in a pool’s first year', rate(0n, 0n), rate(105n), 365, 0.05],
  ['a loss', rate(100n), rate(95n), 365, 0],
  ['no time to compare', rate(100n), rate(105n), 0, 0],
])('the yearly yield after %s', (_name, past, now, epochs, expected) => {
  expect(computeApy(past, now, epochs)).toBeCloseTo(expected, 8)
})
