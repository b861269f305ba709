import { expect, test } from 'vitest'
import { readTypedMemo } from './typed-memo.ts'

const tag = { type: 'tag', maxValue: 4294967295 }

test.each([
  ['12a3', tag, '123'],
  ['0', tag, '0'],
  ['4294967295', tag, '4294967295'],
  ['4294967296', tag, undefined],
  ['', tag, ''],
  ['order 12a', { type: 'text' }, 'order 12a'],
])('%j is the memo of %j: %j', (text, limits, memo) => {
  expect(readTypedMemo(text, limits)).toBe(memo)
})
