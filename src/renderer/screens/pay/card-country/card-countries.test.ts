import { expect, test } from 'vitest'
import { findCardCountry } from './card-countries.ts'

test.each([
  ['USA', 'fr-FR', 'USA'],
  [null, 'fr-FR', 'FRA'],
  ['elsewhere', 'zh-Hant-TW', 'BEL'],
  [null, 'de', 'BEL'],
])('who chose %s and reads %s may live in %s', (chosen, locale, country) => {
  expect(findCardCountry(chosen, locale)).toBe(country)
})
