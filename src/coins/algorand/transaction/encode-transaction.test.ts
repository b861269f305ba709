import { base64 } from '@scure/base'
import {
  bytesToBase64,
  encodeMsgpack,
  encodeUnsignedTransaction,
  generateAccount,
  makeAssetTransferTxnWithSuggestedParamsFromObject,
  makePaymentTxnWithSuggestedParamsFromObject,
  SignedTransaction,
} from 'algosdk'
import { expect, test } from 'vitest'
import { readAddress, writeAddress } from '../address.ts'
import {
  type AlgorandPayload,
  encodeSigned,
  encodeTransaction,
  hashSigned,
} from './encode-transaction.ts'

const sender = 'PSHLIWQKDEETIIBQEOTLGCT5IF7BTTOKCUULONOGVGF2HYDT2IHW3H4CCI'
const nobody = 'AAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAY5HFKQ'
const other = String(generateAccount().addr)
const memo = 'Zoë 🧾 '.repeat(40)

const usual = { sender, recipient: other, fee: 1000n, firstValid: 46_000_000n }

test.each<[string, Partial<AlgorandPayload>]>([
  ['a payment', { amount: 12_500_000n }],
  ['a payment with a memo', { amount: 127n, memo: 'Invoice 7' }],
  ['nothing, to oneself', { amount: 0n, recipient: sender }],
  ['a payment to nobody', { amount: 65_536n, recipient: nobody }],
  ['an asset, with a long memo', { amount: 2n ** 64n - 1n, assetId: 31_566_704n, memo }],
  ['consent to an asset', { amount: 0n, recipient: sender, assetId: 200n, fee: 70_000n }],
])('%s has the bytes and the hash that the chain’s library gives it', (_name, fields) => {
  const payload = { ...usual, amount: 0n, lastValid: 46_001_000n, ...fields }
  const expected = build(payload)
  const transaction = encodeTransaction(payload)
  expect(base64.encode(transaction)).toBe(bytesToBase64(encodeUnsignedTransaction(expected)))

  const signature = new Uint8Array(64).fill(7)
  const signed = encodeSigned(transaction, signature)
  const whole = new SignedTransaction({ txn: expected, sig: signature })
  expect(base64.encode(signed)).toBe(bytesToBase64(encodeMsgpack(whole)))
  expect(hashSigned(signed)).toBe(expected.txID())
})

function build({ recipient, amount, assetId, memo, ...payload }: AlgorandPayload) {
  const common = {
    sender: payload.sender,
    receiver: recipient,
    amount,
    ...(memo && { note: new TextEncoder().encode(memo) }),
    suggestedParams: {
      flatFee: true,
      fee: payload.fee,
      minFee: 1000n,
      firstValid: payload.firstValid,
      lastValid: payload.lastValid,
      genesisID: 'mainnet-v1.0',
      genesisHash: base64.decode('wGHE2Pwdvd7S12BL5FaOP20EGYesN73ktiC1qzkkit8='),
    },
  }
  return assetId === undefined
    ? makePaymentTxnWithSuggestedParamsFromObject(common)
    : makeAssetTransferTxnWithSuggestedParamsFromObject({ ...common, assetIndex: assetId })
}

test('a wrong letter in an address is noticed', () => {
  expect(writeAddress(readAddress(other) as Uint8Array)).toBe(other)
  const wrong = other.replace(/^./, letter => (letter === 'A' ? 'B' : 'A'))
  expect([wrong, other.slice(1), other.toLowerCase()].map(readAddress)).toEqual([
    undefined,
    undefined,
    undefined,
  ])
})
