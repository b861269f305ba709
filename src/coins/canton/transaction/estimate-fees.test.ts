import { expect, test } from 'vitest'
import { estimateCantonFee } from './estimate-fees.ts'

const coin = 10n ** 38n

test.each([
  ['nothing', 0n, coin],
  ['the first tier', 10_000n * coin, 101n * coin],
  ['two tiers', 20_000n * coin, 111n * coin],
  ['all of them', 200_000_000n * coin, (1n + 100n + 90n + 9990n + 1000n) * coin],
])('the fee for %s', (_, amount, fee) => {
  expect(estimateCantonFee(amount)).toBe(fee)
  expect(estimateCantonFee(amount, 0.5)).toBe(coin / 2n)
})
