import { expect, test } from 'vitest'
import { NewFundResponse, NewSellResponse } from '#exchange/trade-messages/trade-messages.ts'
import { ExchangeType } from '#exchange/types/exchange-type.ts'
import { readSignedTerms } from './offered-amounts.ts'

const outAmount = { coefficient: Uint8Array.of(0x09, 0x89, 0x5e), exponent: 2 }
const sale = NewSellResponse.encode({ outCurrency: 'EUR', outAmount })

test.each([
  ['the money of a sale', ExchangeType.SELL, sale, '6249.9 EUR'],
  ['a sale that names no money', ExchangeType.SELL, new Uint8Array(), ''],
  ['a sale that cannot be read', ExchangeType.SELL, Uint8Array.of(0xff), ''],
  [
    'whose account is funded',
    ExchangeType.FUND,
    NewFundResponse.encode({ accountName: 'Savings' }),
    'Savings',
  ],
  ['a swap, whose amounts stand elsewhere', ExchangeType.SWAP, sale, ''],
])('tells what the provider has signed: %s', (_what, exchangeType, binaryPayload, told) => {
  const { money, accountName = '' } = readSignedTerms({ exchangeType, binaryPayload })
  expect(money ? `${money.amount} ${money.currency}` : accountName).toBe(told)
})
