import { expect, it } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import { findValidators, orderValidators } from './order-validators.ts'
import { takeShare } from './take-share.ts'

const validators = [
  { address: '0xa', name: 'Alice', stake: new BigNumber('9') },
  { address: '0xNew' },
  { address: '0xB', name: 'Bob', stake: new BigNumber('1') },
  { address: '0xc', name: 'Carol', stake: new BigNumber('1e30') },
]
const addresses = (list: { address: string }[]) => list.map(({ address }) => address)

it.each([
  [undefined, ['0xc', '0xa', '0xB', '0xNew']],
  ['0xb', ['0xB', '0xc', '0xa', '0xNew']],
])('lists the largest stake first, after the preferred validator %s', (preferred, expected) => {
  expect(addresses(orderValidators(validators, preferred))).toEqual(expected)
})

it('finds validators by name and by address', () => {
  expect(addresses(findValidators(validators, ' CAR'))).toEqual(['0xc'])
  expect(addresses(findValidators(validators, '0xb'))).toEqual(['0xB'])
})

it.each([
  [25, '2500000000000000000000001'],
  [50, '5000000000000000000000001'],
  [100, '10000000000000000000000002'],
])('%s %% is a whole amount, rounded half up', (percent, expected) => {
  expect(takeShare(new BigNumber('10000000000000000000000002'), percent).toFixed()).toBe(expected)
})
