import { expect, it } from 'vitest'
import { countervaluePairId } from '#core/countervalues/rates.ts'
import type { Currency } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import { formatSmallValueThreshold } from './small-value-text.ts'

const [dollar, yen] = ['USD', 'JPY'].map(findFiatCurrency) as [Currency, Currency]
const rates = {
  [countervaluePairId({ from: dollar, to: yen })]: { latest: { price: 150.5, time: 0 } },
}

it.each([
  [yen, rates, 'US$0.01 (¥1.505)'],
  [yen, {}, 'US$0.01'],
  [dollar, rates, 'US$0.01'],
])('says what counts as small', (counterValueCurrency, countervaluesState, text) => {
  const settings = { counterValueCurrency, countervaluesState, locale: 'en', thresholdUsd: 0.01 }
  expect(formatSmallValueThreshold(settings)).toBe(text)
})
