import { expect, it } from 'vitest'
import { limitMemoText } from './memo-text.ts'

it.each([
  ['1a2 b3', { memoType: 'tag' }, '123'],
  ['99999999999999999999', { memoType: 'tag' }, '99999999999999999999'],
  ['order 12', { memoType: 'text', maxLength: 5 }, 'order'],
  [' \u200eorder', { memoType: 'text', maxLength: 5 }, 'order'],
])('typing %j, %j, leaves %j', (text, limits, expected) => {
  expect(limitMemoText(text, limits)).toBe(expected)
})
