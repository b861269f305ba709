import { expect, test } from 'vitest'
import { findTradeMessage, tradeMessages } from '#sandbox/families/exchange/trade-schema.ts'
import type { MessageCodec } from './message-codec.ts'
import { NewFundResponse, NewSellResponse, NewTransactionResponse } from './trade-messages.ts'

const long = 'ü'.repeat(200)
const amount = Uint8Array.of(0, 255, 128)
const swap = {
  payinAddress: 'r1',
  payinExtraId: '7',
  refundAddress: long,
  refundExtraId: 'b',
  payoutAddress: 'c',
  payoutExtraId: 'd',
  currencyFrom: 'XRP',
  currencyTo: 'BTC',
  amountToProvider: amount,
  amountToWallet: new Uint8Array(300).fill(9),
  deviceTransactionId: 'ABCDEFGHIJ',
  deviceTransactionIdNg: amount,
}
const sell = {
  traderEmail: 'a@b.test',
  inCurrency: 'BTC',
  inAmount: amount,
  inAddress: 'x',
  outCurrency: 'EUR',
  outAmount: { coefficient: amount, exponent: 300 },
  deviceTransactionId: amount,
  inExtraId: '1',
}
const fund = {
  userId: 'u',
  accountName: long,
  inCurrency: 'ETH',
  inAmount: amount,
  inAddress: '0x1',
  deviceTransactionId: amount,
  inExtraId: '9',
}

const codecs: MessageCodec<object>[] = [
  NewTransactionResponse as MessageCodec<object>,
  NewSellResponse as MessageCodec<object>,
  NewFundResponse as MessageCodec<object>,
]

test.each(tradeMessages)('%s reads and writes what others do', name => {
  const index = tradeMessages.indexOf(name)
  const [codec, message] = [codecs[index], [swap, sell, fund][index]]
  if (!codec || !message) throw new Error('no such message')
  const peer = findTradeMessage(name)
  const bytes = codec.encode(message)
  expect(Array.from(bytes)).toEqual(Array.from(peer.encode(peer.create(message)).finish()))
  expect(codec.toObject(codec.decode(bytes))).toEqual(message)
  expect(codec.decodeDelimited(codec.encodeDelimited(message))).toEqual(codec.decode(bytes))
  expect(codec.getTypeUrl()).toBe(peer.getTypeUrl())
})

test('fields that the schema does not know travel on', () => {
  // Field 3 as a number, then a group and field 13 as bytes.
  const odd = Uint8Array.of(0x18, 0x96, 1, 0x73, 0x08, 1, 0x74, 0x6a, 2, 1, 2)
  const message = NewTransactionResponse.decode(Uint8Array.of(...odd, 0x0a, 1, 0x61, 0x2a, 0))
  expect(message).toMatchObject({ payinAddress: 'a', refundAddress: '', payoutAddress: '' })
  expect(Object.keys(message)).toEqual(['payinAddress'])
  expect(NewTransactionResponse.encode(message)).toEqual(Uint8Array.of(0x0a, 1, 0x61, ...odd))

  expect(NewTransactionResponse.encode({})).toHaveLength(0)
  expect(() => NewTransactionResponse.decode(Uint8Array.of(0x73, 8, 1))).toThrow(
    'missing end group',
  )
  expect(() => NewTransactionResponse.decode(Uint8Array.of(0x0a, 5, 1))).toThrow(RangeError)
  expect(() => NewTransactionResponse.decode(new Uint8Array(1e6).fill(0x73))).toThrow('max depth')
})

test('plain objects are checked and converted', () => {
  expect(NewTransactionResponse.verify({ payinAddress: 5 })).toBe('payinAddress: string expected')
  expect(NewSellResponse.verify({ inAmount: 5 })).toBe('inAmount: buffer expected')
  expect(NewSellResponse.verify({ outAmount: { coefficient: 1 } })).toMatch(
    /^outAmount.coefficient/,
  )
  expect(NewSellResponse.verify(sell)).toBeNull()
  expect(() => NewSellResponse.fromObject({ outAmount: '1' })).toThrow(
    new TypeError('.taliso_trade.NewSellResponse.outAmount: object expected'),
  )
  const message = NewTransactionResponse.fromObject({
    amountToProvider: 'AP+A',
    amountToWallet: '',
  })
  expect(Object.entries(message)).toEqual([['amountToProvider', amount]])
  expect(NewTransactionResponse.toObject(message, { bytes: 'text' })).toEqual({
    amountToProvider: 'AP+A',
  })
  expect(
    NewTransactionResponse.toObject(message, { bytes: 'array', defaults: true }),
  ).toMatchObject({ amountToProvider: [0, 255, 128], amountToWallet: [], payinAddress: '' })
})
