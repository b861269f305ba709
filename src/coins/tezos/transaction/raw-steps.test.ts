import { expect, test } from 'vitest'
import { readRawSteps } from './raw-steps.ts'

const destination = 'tz1VSUr8wwNhLAzempoch5d6hLRiTh8Cjcjb'
const payment = { kind: 'transaction', destination, amount: '1' }

test.each<[unknown, string]>([
  ['{', 'rawTransaction must be a JSON array of operations'],
  [{}, 'expected a non-empty array of operations'],
  [[], 'expected a non-empty array of operations'],
  [[[]], 'invalid operation'],
  [[{ ...payment, fee: '-1' }], '`fee` must be a non-negative integer string'],
  [[{ ...payment, destination: 'tz1' }], 'a transaction requires a valid `destination` address'],
  [[{ ...payment, amount: '1.5' }], '`amount` must be a non-negative integer string (mutez)'],
  [[{ ...payment, amount: '9007199254740992' }], '`amount` exceeds the safe integer range'],
  [
    [{ kind: 'delegation', delegate: 'KT1PWx2mnDueood7fEmfbBDKx1D9BAnnXitn' }],
    '`delegate` must be a valid implicit account address when present',
  ],
])('%j is refused', (steps, problem) => {
  const text = typeof steps === 'string' ? steps : JSON.stringify(steps)
  expect(() => readRawSteps(text)).toThrow(`craftRawOperations: ${problem}`)
})

test('an unknown kind has an error of its own', () => {
  expect(() => readRawSteps('[{"kind":"origination"}]')).toThrow('unsupported operation kind')
})
