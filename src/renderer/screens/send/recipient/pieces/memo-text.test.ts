import { expect, it } from 'vitest'
import { limitMemoText } from './memo-text.ts'

const tag = { memoType: 'tag', memoMaxValue: 4294967295 }

it.each([
  ['1a2 b3', tag, '123'],
  ['4294967296', tag, '4294967295'],
  [
    '99999999999999999999',
    { memoType: 'tag', memoMaxValue: '18446744073709551615' },
    '18446744073709551615',
  ],
  ['', tag, ''],
  ['order 12', { memoType: 'text', maxLength: 5 }, 'order'],
])('of %j the chain takes %j: %j', (text, limits, expected) => {
  expect(limitMemoText(text, limits)).toBe(expected)
})
