import fc from 'fast-check'
import { expect, test } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import {
  type AmountFormat,
  formatCurrencyUnit,
  formatShortAmount,
  parseCurrencyUnit,
} from './amount-text.ts'

const unitOf = (id: string) => getCryptoCurrencyById(id).units[0]
const fiat = (ticker: string) => findFiatCurrency(ticker)?.units[0] as Unit
const eth = unitOf('ethereum')
const btc = unitOf('bitcoin')

test('fiat amounts look as Intl writes them', () => {
  fc.assert(
    fc.property(
      fc.integer(),
      fc.constantFrom(['USD', 'en'], ['JPY', 'en'], ['GBP', 'en'], ['EUR', 'de'], ['EUR', 'fr']),
      (cents, [ticker, locale]) => {
        const unit = fiat(ticker as string)
        const expected = new Intl.NumberFormat(locale, { style: 'currency', currency: ticker })
        const text = formatCurrencyUnit(unit, new BigNumber(cents), { locale, showCode: true })
        expect(text).toBe(expected.format(cents / 10 ** unit.magnitude))
      },
    ),
  )
})

test.each<[string, Unit, string, AmountFormat, string]>([
  ['cuts to what people read, and never up', eth, '1234567890123456789', {}, '1.234567'],
  ['keeps the digits of small amounts', eth, '1234567890', {}, '0.00000000123456'],
  [
    'keeps every digit on request',
    eth,
    '1234567890123456789',
    { disableRounding: true },
    '1.234567890123456789',
  ],
  ['writes the code behind', btc, '150000000', { showCode: true }, '1.5\u00a0BTC'],
  ['fills up with zeros', btc, '150000000', { showAllDigits: true }, '1.50000000'],
  ['signs gains', btc, '100', { alwaysShowSign: true }, '+0.000001'],
  ['signs before a leading code', fiat('USD'), '-150', { showCode: true }, '-$1.50'],
  ['does not sign nothing', btc, '0', { alwaysShowSign: true }, '0'],
  ['groups as the locale does', btc, '123456700000000', { locale: 'en-IN' }, '12,34,567'],
  ['does not group on request', btc, '123456700000000', { useGrouping: false }, '1234567'],
  ['masks the figure', btc, '123456789', { discreet: true, showCode: true }, '***\u00a0BTC'],
  [
    'takes more digits than numbers hold',
    unitOf('near'),
    '123456789012345678901234567890123',
    { disableRounding: true },
    '123,456,789.012345678901234567890123',
  ],
])('%s', (_, unit, amount, format, text) => {
  expect(formatCurrencyUnit(unit, new BigNumber(amount), format)).toBe(text)
})

test('what was written without rounding reads back as the same amount', () => {
  fc.assert(
    fc.property(
      fc.bigInt(),
      fc.constantFrom('bitcoin', 'ethereum', 'near', 'tron'),
      (value, id) => {
        const unit = unitOf(id)
        const format = { disableRounding: true, useGrouping: false, locale: 'de' }
        const text = formatCurrencyUnit(unit, new BigNumber(value.toString()), format)
        expect(parseCurrencyUnit(unit, text).toFixed()).toBe(value.toString())
      },
    ),
  )
})

test.each([
  ['1,5', '150000000'],
  ['.5', '50000000'],
  ['1e-8', '1'],
  ['0.123456789', '12345678'],
  ['0x10', '0'],
  ['Infinity', '0'],
  ['', '0'],
])('"%s" is read as %s satoshis', (text, satoshis) => {
  expect(parseCurrencyUnit(btc, text).toFixed()).toBe(satoshis)
})

test.each([
  ['0', '0'],
  ['25000000', '0.25'],
  ['123400000000', '1.2K'],
])('the short form of %s satoshis is %s', (satoshis, text) => {
  expect(formatShortAmount(btc, new BigNumber(satoshis))).toBe(text)
})
