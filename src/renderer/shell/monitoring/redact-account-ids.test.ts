import { expect, it } from 'vitest'
import { redactAccountIds } from './redact-account-ids.ts'

it.each([
  ['js:2:bitcoin:xpub6Bx:native_segwit', 'js:2:bitcoin:[redacted]:native_segwit'],
  ['js:2:zcash:xpub6Bx:unified:uview1', 'js:2:zcash:[redacted]:unified:[redacted]'],
  [
    'no account "js:2:ethereum:0xab:+usdc" here',
    'no account "js:2:ethereum:[redacted]:+usdc" here',
  ],
  ['[js:2:near:a.near:, js:2:near:b.near:]', '[js:2:near:[redacted]:, js:2:near:[redacted]:]'],
  ['abc:12:def', 'abc:12:def'],
])('%s', (text, redacted) => {
  expect(redactAccountIds(text)).toBe(redacted)
})
