import { hexToBytes } from '@noble/hashes/utils.js'
import { base32nopad } from '@scure/base'
import { expect, test } from 'vitest'
import { toMessageHash } from './message-hash.ts'

const nameOf = (hex: string) => `b${base32nopad.encode(hexToBytes(hex)).toLowerCase()}`
const hash = 'c5'.repeat(32)

test('a message is looked up by its hash, and anything else as it is', () => {
  expect(toMessageHash(nameOf(`0171a0e40220${hash}`))).toBe(`0x${hash}`)
  const others = [`0155a0e40220${hash}`, `0171a0e40220${hash}00`, `0171a0e4021f${hash.slice(2)}`]
  for (const name of [...others.map(nameOf), `0x${hash}`, 'bafy1', 'b']) {
    expect(toMessageHash(name)).toBe(name)
  }
})
