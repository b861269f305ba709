import { expect, it } from 'vitest'
import { testToken } from '#core/accounts/account-fixtures.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { getInterestRate, type InterestRates } from './interest-rate.ts'

const ethereum = getCryptoCurrencyById('ethereum')
const rates: InterestRates = {
  ethereum: { value: 0.031, type: 'APY' },
  [testToken.id]: { value: 0.04567, type: 'APR' },
}

it.each([
  [testToken, [], 4.57],
  [ethereum, [], 3.1],
  [ethereum, [ethereum, testToken], 4.57],
  [getCryptoCurrencyById('bitcoin'), [testToken], 0],
])('%# finds the rate of a coin or of its token', (currency, currencies, percentage) => {
  const found = getInterestRate(currency, rates, currencies)
  expect(found.interestRatePercentageRounded).toBe(percentage)
})
