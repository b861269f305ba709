import fc from 'fast-check'
import { expect, test } from 'vitest'
import { type AmountFormatOptions, formatAmountInput } from './format-amount-input.ts'

test.each<[typed: string, formatted: string, options?: AmountFormatOptions]>([
  ['1234567.891', '1 234 567.891'],
  ['1234567.891', '1 234 567,891', { decimalSeparator: ',' }],
  ['1234567', '1234567', { thousandsSeparator: false }],
  ['12,5', '12.5'],
  ['.', '0.'],
  ['.5', '0.5'],
  ['5..', '5.'],
  ['1.2.3', '1.23'],
  ['00.5', '0.5'],
  ['000', '0'],
  ['abc', ''],
  ['123456789012', '123 456 789'],
  ['0.1234567891', '0.123456789'],
  ['1.5', '15', { allowDecimals: false }],
  // Pasted with grouping, in the ways of both sides of the ocean.
  ['$1,234.56', '1 234.56'],
  ['1.234.567,89', '1 234 567.89'],
  ['1,234', '1.234'],
  ['12,34.56', '12.3456'],
])('%s becomes %s', (typed, formatted, options) => {
  expect(formatAmountInput(typed, options)).toBe(formatted)
})

test('an amount that is already formatted stays as it is', () => {
  const text = fc.string({ unit: fc.constantFrom(...'0123456789., x'), maxLength: 24 })
  const options = fc.record({
    allowDecimals: fc.boolean(),
    decimalSeparator: fc.constantFrom('.', ','),
  })
  fc.assert(
    fc.property(text, options, (typed, options) => {
      const formatted = formatAmountInput(typed, options)
      expect(formatAmountInput(formatted, options)).toBe(formatted)
    }),
  )
})
