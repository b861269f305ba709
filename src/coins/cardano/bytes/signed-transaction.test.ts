import { FixedTransaction } from '@emurgo/cardano-serialization-lib-nodejs'
import { expect, test } from 'vitest'
import { combineCardanoSignature } from './signed-transaction.ts'

const key = 'ab'.repeat(32)
const signature = 'cd'.repeat(64)
const input = `825820${'11'.repeat(32)}00`
/** A list of unknown length, keys in another order and a long number: all are allowed. */
const body = `bf021a0002a300009f${input}ff0180ff`
const memo = 'a11902a2a1636d736781626869'

test.each([
  ['no witnesses', 'a0', 'f6'],
  ['a witness, and a memo', `a1008182582${'0'}${'22'.repeat(32)}5840${'33'.repeat(64)}`, memo],
])('a signature is added beside %s; the rest stays as it came', (_name, witnesses, extra) => {
  const before = `84${body}${witnesses}f5${extra}`
  const signed = combineCardanoSignature(before, [signature], key)
  expect(signed.startsWith(`84${body}`)).toBe(true)
  expect(signed.endsWith(`f5${extra}`)).toBe(true)
  const [old, now] = [before, signed].map(text => FixedTransaction.from_hex(text))
  expect(now?.transaction_hash().to_hex()).toBe(old?.transaction_hash().to_hex())
  const vkeys = now?.witness_set().vkeys()
  const added = vkeys?.get(vkeys.len() - 1)
  expect(added?.vkey().public_key().to_hex()).toBe(key)
  expect(added?.signature().to_hex()).toBe(signature)
})

test.each([
  ['two signatures', '84', [signature, signature], key, 'exactly one signature, got 2'],
  ['no key', '84', [signature], undefined, 'requires the signing public key'],
  ['no CBOR', '84ff', [signature], key, 'not valid CBOR'],
  ['three parts', '83a0a0f5', [signature], key, '4-element CBOR array'],
  ['witnesses in a list', '84a080f5f6', [signature], key, 'witness set is not a CBOR map'],
  ['no list of witnesses', '84a0a10001f5f6', [signature], key, 'vkey witnesses is not'],
])('%s', (_name, transaction, signatures, publicKey, message) => {
  expect(() => combineCardanoSignature(transaction, signatures, publicKey)).toThrow(message)
})
