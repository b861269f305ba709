import { describe, expect, test } from 'vitest'
import { maskAmount, splitAmount } from './amount-parts.ts'

const write = (locale: string, currency: string) =>
  new Intl.NumberFormat(locale, { style: 'currency', currency }).format(-1234567.5)

describe('the parts of a written amount', () => {
  test.each([
    [write('en', 'USD'), '-$***'],
    [write('fr', 'EUR'), '-***\u00a0€'],
    [write('de-CH', 'CHF'), 'CHF-***'],
    [write('en-IN', 'INR'), '-₹***'],
    ['5 1INCH', '*** 1INCH'],
    ['-', '-'],
  ])('%s keeps every sign, and %s when masked', (text, masked) => {
    const parts = splitAmount(text)
    expect(parts.map(part => part.text).join('')).toBe(text)
    expect(
      maskAmount(parts)
        .map(part => part.text)
        .join(''),
    ).toBe(masked)
  })

  test('a mask hides the decimals too', () => {
    const parts = splitAmount({
      integerPart: '0',
      decimalSeparator: ',',
      decimalPart: '00012',
      currencyText: 'BTC',
      currencyPosition: 'end',
    })
    expect(maskAmount(parts).map(part => part.text)).toEqual(['***', '\u00a0BTC'])
  })
})
