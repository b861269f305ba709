import { bytesToHex } from '@noble/hashes/utils.js'
import { Transaction, type TransactionBody } from '@vechain/sdk-core'
import { expect, test } from 'vitest'
import { addSignature, encodeBody, hashSigned, type VechainBody } from './encode-transaction.ts'

const recipient = '0x7567D83b7b8d80ADdCb281A71d54Fc7B3364ffed'
const common = {
  chainTag: 0x4a,
  // Low blocks begin with zeros, which are left out.
  blockRef: '0x00000000aabbccdd',
  expiration: 60,
  dependsOn: null,
  gas: 21_000n,
  nonce: 0x0123456789abcdefn,
}
const payment = { to: recipient, value: 10n ** 20n, data: '0x' }
const call = { to: recipient, value: 0n, data: `0xa9059cbb${'0'.repeat(127)}7` }

test.each<[string, VechainBody]>([
  ['a payment', { ...common, clauses: [payment], gasPriceCoef: 0 }],
  ['two clauses', { ...common, clauses: [call, payment], gasPriceCoef: 128 }],
  ['a contract', { ...common, clauses: [{ ...call, to: null }], gasPriceCoef: 0 }],
  [
    'after another',
    { ...common, clauses: [call], gasPriceCoef: 0, dependsOn: `0x${'1'.repeat(64)}` },
  ],
  [
    'own prices',
    { ...common, clauses: [payment], maxPriorityFeePerGas: 0n, maxFeePerGas: 10n ** 13n },
  ],
])("%s: bytes and hash are those of the chain's own library", (_name, body) => {
  const key = new Uint8Array(32).fill(5)
  const numbers = { gas: Number(body.gas), nonce: `0x${body.nonce.toString(16)}` }
  const clauses = body.clauses.map(({ value, ...rest }) => ({
    ...rest,
    value: `0x${value.toString(16)}`,
  }))
  const prices =
    'maxFeePerGas' in body
      ? { maxFeePerGas: Number(body.maxFeePerGas), maxPriorityFeePerGas: 0 }
      : {}
  const theirs = Transaction.of({ ...body, clauses, ...numbers, ...prices } as TransactionBody)
  const unsigned = bytesToHex(encodeBody(body))
  expect(unsigned).toBe(bytesToHex(theirs.encoded))

  const signed = theirs.sign(key)
  const signature = signed.signature ?? new Uint8Array()
  const from27 = Uint8Array.of(...signature.slice(0, 64), (signature[64] ?? 0) + 27)
  for (const form of [signature, from27]) {
    const own = addSignature(unsigned, [bytesToHex(form)])
    expect(own).toBe(bytesToHex(signed.encoded))
    expect(hashSigned(own)).toBe(signed.id.toString())
  }
})
