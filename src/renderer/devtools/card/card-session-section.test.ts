import { expect, test } from 'vitest'
import { previewToken } from './card-session-section.tsx'

test.each([
  ['ab', 'a…'],
  ['x', '…'],
  ['abcdefghij', 'abcdefghi…'],
])('the token %s is never shown whole', (token, shown) => {
  expect(previewToken(token)).toBe(shown)
})
