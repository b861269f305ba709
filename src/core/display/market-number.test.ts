import { expect, test } from 'vitest'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import { formatMarketNumber } from './market-number.ts'

const usd = findFiatCurrency('USD')?.units[0]
const pln = findFiatCurrency('PLN')?.units[0]

test.each([
  [{ value: 0 }, '-'],
  [{ value: undefined }, '-'],
  [{ value: 1234.5, unit: usd }, '$1,234.50'],
  [{ value: -0.123456789, unit: usd }, '-$0.12345679'],
  [{ value: 4e-9, unit: usd }, '<$0.00000001'],
  [{ value: 1234.5, unit: pln }, '1,234.50 PLN'],
  [{ value: 1234567, unit: usd, shorten: true }, '$1.235M'],
  [{ value: 21_000_000, shorten: true, ticker: ' btc ' }, '21M BTC'],
])('%o is written %s', (figure, text) => {
  expect(formatMarketNumber({ locale: 'en', ...figure })).toBe(text)
})
