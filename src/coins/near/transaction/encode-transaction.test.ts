import { KeyPair, PublicKey } from '@near-js/crypto'
import {
  actionCreators,
  createTransaction,
  decodeSignedTransaction,
  encodeTransaction as encodeWithLibrary,
} from '@near-js/transactions'
import { sha256 } from '@noble/hashes/sha2.js'
import { base58 } from '@scure/base'
import { expect, test } from 'vitest'
import { buildNearActions } from './build-actions.ts'
import { attachSignature, describeSigned, encodeTransaction } from './encode-transaction.ts'

const pair = KeyPair.fromString(`ed25519:${base58.encode(new Uint8Array(64).fill(7))}`)
const publicKey = pair.getPublicKey().toString()
const blockHash = new Uint8Array(32).map((_, index) => 255 - index)
const amount = 12n * 10n ** 24n + 7n
const call = (method: string, args: object, deposit = 0n) =>
  actionCreators.functionCall(method, args, 50_000_000_000_000n, deposit)

test.each([
  ['send', false, actionCreators.transfer(amount)],
  ['stake', false, call('deposit_and_stake', {}, amount)],
  ['unstake', false, call('unstake', { amount: String(amount) })],
  ['unstake', true, call('unstake_all', {})],
  ['withdraw', false, call('withdraw', { amount: String(amount) })],
  ['withdraw', true, call('withdraw_all', {})],
])('%s (everything: %s) has the bytes of the chain’s library', (mode, useAllAmount, action) => {
  const nonce = 163_000_000_000_001n
  const [signerId, receiverId] = ['a'.repeat(64), 'harbour.poolv1.near']
  const written = encodeTransaction({
    signerId,
    publicKey,
    nonce,
    receiverId,
    blockHash: base58.encode(blockHash),
    actions: buildNearActions({ mode, amount, useAllAmount }),
  })
  const key = PublicKey.fromString(publicKey)
  const same = createTransaction(signerId, key, receiverId, nonce, [action], blockHash)
  expect(written).toEqual(encodeWithLibrary(same))

  const { signature } = pair.sign(sha256(written))
  const signed = attachSignature(written, signature)
  expect(decodeSignedTransaction(signed).signature.ed25519Signature?.data).toEqual([...signature])
  expect(describeSigned(signed)).toEqual({ signerId, hash: base58.encode(sha256(written)) })
})
