import fc from 'fast-check'
import { expect, test } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { readPastedFigure, typeAmount, writeAmount } from './amount-typing.ts'

const createUnit = (magnitude: number): Unit => ({ name: 'coin', code: 'COIN', magnitude })
const ether = createUnit(18)

/** The bar is the caret. */
function type(text: string, magnitude: number, locale = 'en') {
  const typed = typeAmount(text.replace('|', ''), text.indexOf('|'), createUnit(magnitude), locale)
  if (!typed) return 'refused'
  const { caret } = typed
  return `${typed.text.slice(0, caret)}|${typed.text.slice(caret)} = ${typed.amount.toFixed()}`
}

test.each([
  ['1234|', 18, '1 234| = 1234000000000000000000'],
  ['12|345 678', 18, '12| 345 678 = 12345678000000000000000000'],
  ['0.000000000000000001|', 18, '0.000000000000000001| = 1'],
  // Half a new amount: the user is about to type its first digit.
  ['|000', 2, '|000 = 0'],
  ['.|', 8, '.| = 0'],
  ['.|5', 8, '.|5 = 50000000'],
  ['１２．5|', 2, '12.5| = 1250'],
  // Nothing may be cut or joined to another amount.
  ['0.123|', 2, 'refused'],
  ['1.5|', 0, 'refused'],
  ['1.2,|34', 8, 'refused'],
  ['1e|5', 8, 'refused'],
  ['-|5', 8, 'refused'],
])('typing %j with %i decimals gives %j', (text, magnitude, result) => {
  expect(type(text, magnitude)).toBe(result)
})

test('a comma and a dot both type the decimal point of the language', () => {
  expect(type('1234.|5', 2, 'de')).toBe('1 234,|5 = 123450')
  expect(type('1234,|5', 2, 'en')).toBe('1 234.|5 = 123450')
})

test.each([
  ['1,234.56', '1234.56'],
  ['1.234,56', '1234.56'],
  ['1 234,56', '1234.56'],
  ['12,34,567.8', '1234567.8'],
  ["1'234'567", '1234567'],
  ['1,234,567', '1234567'],
  [' 0,5 COIN\n', '0.5'],
  ['0.1234567890123456789', '0.123456789012345678'],
  ['1.234', '1.234'],
  ['1,2345', '1.2345'],
  // Thousands, or the decimals of another language.
  ['1,234', undefined],
  ['0.5 BTC', undefined],
  ['100\n200', undefined],
  ['1.23.45', undefined],
  ['1,23.456,7', undefined],
  ['9.5E-05', '0.000095'],
  ['9,5e-5 COIN', '0.000095'],
  ['1e18', '1000000000000000000'],
  ['1e99', undefined],
  ['-5', undefined],
  ['0x10', undefined],
])('a pasted %j is read as %j', (text, figure) => {
  expect(readPastedFigure(text, ether, 'en')).toBe(figure)
})

test.each([
  ['1,234', 18, '1.234'],
  ['1.234', 18, undefined],
  ['1,234', 2, undefined],
  ['1.234', 2, undefined],
])(
  'where a comma is the decimal point, %j with %i decimals is read as %j',
  (text, magnitude, figure) => {
    expect(readPastedFigure(text, createUnit(magnitude), 'de')).toBe(figure)
  },
)

test.each([
  ['150,000', 0, '150000'],
  ['1,234', 2, '1234'],
  ['0.123', 2, '0.12'],
  // Thousands in one country, a calculator's decimals in another.
  ['1.234', 2, undefined],
  ['150.00', 0, '150'],
])('a pasted %j in a currency with %i decimals is read as %j', (text, magnitude, figure) => {
  expect(readPastedFigure(text, createUnit(magnitude), 'en')).toBe(figure)
})

test('whatever amount is written reads as the same amount again', () => {
  const amounts = fc.bigInt({ min: 0n, max: 2n ** 256n })
  const magnitudes = fc.integer({ min: 0, max: 24 })
  const locales = fc.constantFrom('en', 'de-DE', 'fr-FR', 'de-CH', 'pt-BR', 'ja-JP', 'ar-EG')
  fc.assert(
    fc.property(amounts, magnitudes, locales, (amount, magnitude, locale) => {
      const unit = createUnit(magnitude)
      const text = writeAmount(new BigNumber(String(amount)), unit, locale)
      const typed = typeAmount(text, text.length, unit, locale)
      expect(typed).toMatchObject({ text, caret: text.length })
      expect(typed?.amount.toFixed()).toBe(String(amount))
      const pasted = readPastedFigure(text, unit, locale) ?? ''
      expect(typeAmount(pasted, 0, unit, locale)?.amount.toFixed()).toBe(String(amount))
    }),
  )
})
