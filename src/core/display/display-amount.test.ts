import { expect, it } from 'vitest'
import { formatDisplayAmount } from './display-amount.ts'

it.each([
  ['+1234.5', 'usdc', 'crypto', '+1,234.5 USDC'],
  ['-0.5', 'btc', 'crypto', '-0.5 BTC'],
  ['12', 'eur', 'fiat', '12.00 €'],
  ['0.125', 'xyz', 'fiat', '0.13 XYZ'],
])('writes %s %s (%s) as %s', (value, currency, kind, text) => {
  const amount = { value, currency, kind, locale: 'en-US' }
  expect(formatDisplayAmount(amount).replaceAll('\u00a0', ' ')).toBe(text)
  expect(formatDisplayAmount({ ...amount, discreet: true })).not.toMatch(/\d/)
})
