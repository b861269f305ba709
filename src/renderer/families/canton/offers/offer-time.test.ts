import { expect, test } from 'vitest'
import { getOfferTimeRemaining } from './offer-time.ts'

test.each([
  [24 * 3600 + 300, '01d 00h 05m 00s'],
  [59, '59s'],
  [0.5, '00s'],
])('%d seconds are left', (seconds, text) => {
  const end = seconds * 1_000_000
  expect(getOfferTimeRemaining(end, false, 0)).toEqual({ timeRemaining: text, isExpired: false })
  expect(getOfferTimeRemaining(end, true, 0).isExpired).toBe(true)
  expect(getOfferTimeRemaining(end, false, seconds * 1000).isExpired).toBe(true)
})
