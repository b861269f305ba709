import { expect, test } from 'vitest'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { findExchangeCurrencyEntry } from './currency-entry.ts'

const ether = makeTestAccount('0x1')
const token = makeTestTokenAccount(ether)
const bitcoin = makeTestAccount('xpub', { currency: getCryptoCurrencyById('bitcoin') })
const entries = { coins: { bitcoin: 'bitcoin' }, tokens: { ethereum: 'token on Ethereum' } }

test.each([
  [{ fromAccount: bitcoin, toAccount: token }, 'token on Ethereum'],
  [{ fromAccount: ether, toAccount: bitcoin }, 'bitcoin'],
  [{ fromAccount: ether }, undefined],
])('an exchange has the entry of its first listed currency: %#', (exchange, expected) => {
  expect(findExchangeCurrencyEntry(exchange, entries)).toBe(expected)
})
