import { bytesToHex } from '@noble/hashes/utils.js'
import { expect, test } from 'vitest'
import { stacksMessageToBytes } from './signer.ts'

test.each([
  ['0x0102', '0102'],
  ['abc', '616263'],
  ['word', 'c28add'],
])('the message "%s" stands for these bytes', (message, hex) => {
  expect(bytesToHex(stacksMessageToBytes(message))).toBe(hex)
})
