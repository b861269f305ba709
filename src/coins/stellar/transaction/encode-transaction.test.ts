import { bytesToHex } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import {
  Account,
  Asset,
  Keypair,
  Memo,
  MuxedAccount,
  Networks,
  Operation,
  TransactionBuilder,
  type xdr,
} from '@stellar/stellar-base'
import { expect, test } from 'vitest'
import {
  encodeEnvelope,
  encodeTransaction,
  hashEnvelope,
  type StellarOperation,
  type StellarPayload,
} from './encode-transaction.ts'

const keysOf = (seed: number) => Keypair.fromRawEd25519Seed(new Uint8Array(32).fill(seed) as never)
const keys = keysOf(7)
const sender = keys.publicKey()
const friend = keysOf(8).publicKey()
const customer = new MuxedAccount(new Account(friend, '0'), '18446744073709551615').accountId()
const usdc = { code: 'USDC', issuer: friend }
const long = { code: 'yieldXLM12', issuer: friend }
const hash = '0123456789abcdef'.repeat(4)

const pay = (destination: string, asset = Asset.native(), amount = '12.5') =>
  Operation.payment({ destination, asset, amount })

const cases: [string, StellarOperation, xdr.Operation, StellarPayload['memo']?, Memo?][] = [
  [
    'a payment',
    { type: 'payment', recipient: friend, amount: 125_000_000n },
    pay(friend),
    { type: 'MEMO_TEXT', value: 'Füße 12' },
    Memo.text('Füße 12'),
  ],
  [
    'to a customer of an exchange',
    { type: 'payment', recipient: customer, amount: 2n ** 63n - 1n },
    pay(customer, undefined, '922337203685.4775807'),
    { type: 'MEMO_ID', value: '18446744073709551615' },
    Memo.id('18446744073709551615'),
  ],
  [
    'of an asset',
    { type: 'payment', recipient: friend, amount: 125_000_000n, asset: usdc },
    pay(friend, new Asset(usdc.code, friend)),
    { type: 'MEMO_HASH', value: hash },
    Memo.hash(hash),
  ],
  [
    'a new account',
    { type: 'createAccount', recipient: friend, amount: 10_000_000n },
    Operation.createAccount({ destination: friend, startingBalance: '1' }),
    { type: 'MEMO_RETURN', value: hash },
    Memo.return(hash),
  ],
  [
    'a trust line',
    { type: 'changeTrust', asset: long },
    Operation.changeTrust({ asset: new Asset(long.code, friend) }),
  ],
]

test.each(cases)(
  '%s has the bytes, the envelope and the hash that the library writes',
  (_name, operation, expected, memo = { type: 'NO_MEMO' as const }, theirMemo = Memo.none()) => {
    const sequence = 220_000_000_000_000_123n
    const payload = { sender, fee: 100n, sequence, validUntil: 1_800_000_000n, memo, operation }
    const theirs = new TransactionBuilder(new Account(sender, String(sequence - 1n)), {
      fee: '100',
      networkPassphrase: Networks.PUBLIC,
      memo: theirMemo,
      timebounds: { minTime: 0, maxTime: 1_800_000_000 },
    })
      .addOperation(expected)
      .build()

    const bytes = encodeTransaction(payload)
    expect(bytesToHex(bytes)).toBe(theirs.signatureBase().toString('hex'))

    const unsigned = base64.decode(theirs.toXDR())
    const digest = theirs.hash()
    theirs.sign(keys)
    const envelope = encodeEnvelope(bytes, keys.sign(digest), keys.rawPublicKey())
    expect(base64.encode(envelope)).toBe(theirs.toXDR())
    expect(encodeEnvelope(unsigned, keys.sign(digest), keys.rawPublicKey())).toEqual(envelope)
    expect(hashEnvelope(envelope)).toBe(digest.toString('hex'))
  },
)

test('what does not fit is refused, not cut', () => {
  const operation = { type: 'payment', recipient: friend, amount: 2n ** 63n } as const
  const payload = { sender, fee: 100n, sequence: 1n, validUntil: 1n, memo: { type: 'NO_MEMO' } }
  expect(() => encodeTransaction({ ...payload, operation } as StellarPayload)).toThrow('more than')
  const dear = { ...payload, fee: 2n ** 32n, operation: { ...operation, amount: 1n } }
  expect(() => encodeTransaction(dear as StellarPayload)).toThrow('too large')
})
