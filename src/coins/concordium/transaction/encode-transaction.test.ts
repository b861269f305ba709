import { bytesToHex } from '@noble/hashes/utils.js'
import { expect, it } from 'vitest'
import { decodeCborScalar, encodeCborText } from '../cbor.ts'
import {
  type ConcordiumPayload,
  encodeSigned,
  encodeTokenTransferOperations,
  hashSigned,
  serializeAccountTransaction,
} from './encode-transaction.ts'

const recipient = '3a9gh23nNY3kH4k3ajaCqAbM8rcbWMor2VhEzQ6qkn2r17UU7w'
const header = {
  sender: '4Rrg8bdCfGKVe7qMgbXS2UfRq8EbCPmdLZqSarXkHjm66Tv6F7',
  nonce: 7n,
  expiry: 1_800_000_000n,
}
const transfer = { type: 'transfer', recipient } as const
const operations = encodeTokenTransferOperations({
  recipient,
  amount: 12_345_678n,
  decimals: 6,
  memo: 'Rent',
})

// The hashes are those that @concordium/web-sdk 12.0.2 gives. It also reads the token's operations.
it.each<[string, ConcordiumPayload, string]>([
  [
    'a payment',
    { ...transfer, amount: 12_500_000n },
    'b8d2b8f8b1777d360fbf5d149f6e8a3838b713c71cc42f4eb4890ee6d4c3fe02',
  ],
  [
    'one with a memo',
    { ...transfer, amount: 1n, memo: 'Customer 4711, thank you!' },
    '2d99aeccb8ec77bd0e03c94274f8b7dd988295f9c78a334b15aa4f81aecf72fb',
  ],
  [
    'a token',
    { type: 'token', tokenId: 'EUROe', operations },
    '1eda32faaf7e4598e09410307377ba539577161b7f98ad9c305727bf7ee0f83a',
  ],
])('writes %s as the chain does', (_, payload, hash) => {
  const transaction = bytesToHex(serializeAccountTransaction(header, payload))
  expect(hashSigned(encodeSigned(transaction, 'ab'.repeat(64)))).toBe(hash)
})

it.each([
  [{ amount: 1n << 64n }, 'exceeds the unsigned 64-bit range'],
  [{ decimals: 19 }, 'must be an integer in 0..18'],
  [{ memo: 'm'.repeat(460) }, 'exceeding the device limit of 512'],
  [{ recipient: '' }, 'Address must be 50 characters'],
])('refuses a token: %#', (changes, message) => {
  const payment = { recipient, amount: 1n, decimals: 6, ...changes }
  expect(() => encodeTokenTransferOperations(payment)).toThrow(message)
})

it('reads the memos of others, and nothing that only looks like one', () => {
  const texts = ['', 'Grüße', 'm'.repeat(254)]
  expect(texts.map(text => decodeCborScalar(encodeCborText(text)))).toEqual(texts)
  const numbers = [[0x20], [0x19, 0x01, 0x00]]
  expect(numbers.map(bytes => decodeCborScalar(Uint8Array.from(bytes)))).toEqual(['-1', '256'])
  const strange = [[0x62, 0x61], [0x61, 0x61, 0x61], [0x61, 0xff], [0x41, 0x61], [0x1f]]
  for (const bytes of strange) {
    expect(() => decodeCborScalar(Uint8Array.from(bytes))).toThrow('Invalid CBOR')
  }
})
