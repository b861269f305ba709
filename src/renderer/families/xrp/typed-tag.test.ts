import { expect, test } from 'vitest'
import { readTypedTag } from './typed-tag.ts'

test.each([
  ['12a3', 123],
  ['0', 0],
  ['4294967295', 4294967295],
  ['4294967296', 7],
  ['', undefined],
])('"%s" makes the tag %s', (text, tag) => {
  expect(readTypedTag(text, 7)).toBe(tag)
})
