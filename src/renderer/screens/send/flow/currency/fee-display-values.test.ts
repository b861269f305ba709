import { expect, it } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getFeeDisplayValues, isFeeKnown } from './fee-display-values.ts'

const units = {
  displayUnit: { name: 'bitcoin', code: 'BTC', magnitude: 8 },
  fiatUnit: { name: 'dollar', code: '$', magnitude: 2, prefixCode: true, showAllDigits: true },
}

it.each([
  ['both', 1500, 90, '$0.90', '0.000015\u00a0BTC'],
  ['both', 1500, null, '0.000015\u00a0BTC', null],
  ['both', 1500, 0.075, '0.000015\u00a0BTC', null],
  ['both', 0, null, '$0.00', '0\u00a0BTC'],
  ['fiat', 1500, 90, '$0.90', null],
  ['fiat', 1500, 0, '0.000015\u00a0BTC', null],
  ['crypto', 1500, 90, '0.000015\u00a0BTC', null],
  ['fiat', Number.NaN, 90, '-', null],
] as const)('%s: %d worth %s', (mode, fees, countervalue, first, second) => {
  const values = getFeeDisplayValues({
    mode,
    estimatedFees: new BigNumber(fees),
    estimatedFeesCountervalue: countervalue === null ? null : new BigNumber(countervalue),
    locale: 'en',
    ...units,
  })
  expect(values).toEqual({ displayFeesValue: first, secondaryFeesValue: second })
})

it.each([
  ['a payment that costs nothing', 5, {}, true],
  ['one whose fee nobody has told yet', 5, { fees: new Error() }, false],
  ['no payment yet', 0, {}, false],
])('is a fee of zero known: %s', (_what, amount, errors, isKnown) => {
  const nothing = new BigNumber(0)
  const status = { estimatedFees: nothing, amount: new BigNumber(amount), totalSpent: nothing }
  expect(isFeeKnown({ ...status, errors, warnings: {} })).toBe(isKnown)
})
