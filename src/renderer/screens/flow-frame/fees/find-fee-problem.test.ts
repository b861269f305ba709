import { expect, test } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import { FeeTooHigh } from '#core/errors/coin-errors.ts'
import { findFeeProblem } from './find-fee-problem.ts'

const money = (value?: number) => (value === undefined ? undefined : new BigNumber(value))

test.each<[string, fee?: number, amount?: number, said?: Error, expected?: string]>([
  ['3,700 to send 20', 3700, 20, undefined, 'FeeOutOfOrdinary'],
  ['3,700 to cancel', 3700, 0, undefined, 'FeeOutOfOrdinary'],
  ['3,700 for what has no price', 3700, undefined, undefined, 'FeeOutOfOrdinary'],
  ['3 to send 20', 3, 20, undefined, 'FeeTooHigh'],
  ['3 to cancel', 3, 0],
  ['60 to send a million', 60, 1_000_000],
  ['2 to send 20', 2, 20],
  ['no price, and the coin finds nothing', undefined, 20],
  ['no price, and the coin warns', undefined, undefined, new FeeTooHigh(), 'FeeTooHigh'],
])('a fee of %s', (_case, fee, amount, said, expected) => {
  const paid = { fee: money(fee), amount: money(amount), extreme: money(50) }
  expect(findFeeProblem(paid, said)?.name).toBe(expected)
})
