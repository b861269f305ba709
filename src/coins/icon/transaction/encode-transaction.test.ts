import { sha3_256 } from '@noble/hashes/sha3.js'
import { utf8ToBytes } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { expect, test } from 'vitest'
import { signHash } from '#sandbox/families/icon/icon-app.ts'
import { addSignature, hashSigned, writeTransfer } from './encode-transaction.ts'

test("a payment has the text, the hash and the signature of the network's own library", () => {
  // Computed by icon-sdk-js 1.5.3 with a key of 32 bytes 0x11.
  const from = 'hx396031be52ec56955bd7bf15eacdfa1a1c1fe19e'
  const to = `hx${'ab'.repeat(20)}`
  const text = `icx_sendTransaction.from.${from}.nid.0x1.nonce.0x0.stepLimit.0x186a0.timestamp.0x5f0a0b0c0d0e0.to.${to}.value.0xde0b6b3a7640000.version.0x3`
  const hash = '0xbe4e8a433662e6ca7edd047015c036f2fb61a06da5c1d6b00a144fef46899faa'
  const signature =
    'hbtPYG3J/lHOFsvARaxcKIlV0ZJs/4X3gRmuQ3huqy0DecY7nUyJQwk4HJRyM5vjPQfWxbglhH8+N/0IB9BoJgA='

  const transfer = {
    version: '0x3',
    from,
    to,
    value: '0xde0b6b3a7640000',
    stepLimit: '0x186a0',
    nid: '0x1',
    nonce: '0x0',
    timestamp: '0x5f0a0b0c0d0e0',
  }
  expect(writeTransfer(transfer)).toBe(text)
  const signed = addSignature(text, [signature])
  expect(JSON.parse(signed)).toEqual({ ...transfer, signature })
  expect(hashSigned(signed)).toBe(hash)
  const own = signHash(sha3_256(utf8ToBytes(text)), new Uint8Array(32).fill(0x11))
  expect(base64.encode(own)).toBe(signature)
})
