import { expect, test } from 'vitest'
import { readExpiryHeight } from './expiry-height.ts'

test('a signed transaction names its last block, in any form of today', () => {
  const rest = '30f337540000000070e1330002111111'
  expect(readExpiryHeight(`050000800a27a726${rest}`)).toBe(3_400_048)
  expect(readExpiryHeight(`060000800a27a726${rest}`)).toBe(3_400_048)
  // One that never ends, and an older form.
  expect(readExpiryHeight(`050000800a27a726${rest.replace('70e133', '000000')}`)).toBeUndefined()
  expect(readExpiryHeight(`0400008085202f89${rest}`)).toBeUndefined()
})
