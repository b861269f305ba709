import { expect, test } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import { computeFeeLevels } from './network-info.ts'

const estimates = { 6: 5_000, 3: 12_000, 1: 12_000, last_updated: 1_700_000_000 }

test.each([
  ['fall strictly', 1, [13, 12, 5]],
  ['are above what nodes ask', 10, [13, 12, 11]],
  ['stay apart there', 20.5, [24, 23, 22]],
])('fee levels %s', (_what, relayFee, levels) => {
  expect(computeFeeLevels(estimates, new BigNumber(relayFee))).toEqual(levels)
})

test('other than three estimates are of no use', () => {
  const [fee, more] = [new BigNumber(1), { ...estimates, 9: 1_000 }]
  expect(() => computeFeeLevels(more, fee)).toThrow('4 fee estimates')
})
