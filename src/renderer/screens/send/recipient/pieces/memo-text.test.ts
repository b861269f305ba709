import { expect, it } from 'vitest'
import { limitMemoText } from './memo-text.ts'

const tag = { memoType: 'tag', memoMaxValue: 4294967295 }

it.each([
  ['1a2 b3', tag, '123'],
  ['4294967295', tag, '4294967295'],
  ['4294967296', tag, '42'],
  ['99999999999999999999', { memoType: 'tag', memoMaxValue: '18446744073709551615' }, '42'],
  ['', tag, ''],
  ['order 12', { memoType: 'text', maxLength: 5 }, 'order'],
])('typing %j over 42, %j, leaves %j', (text, limits, expected) => {
  expect(limitMemoText(text, '42', limits)).toBe(expected)
})
