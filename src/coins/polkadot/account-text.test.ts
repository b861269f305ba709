import { expect, test } from 'vitest'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { Operation } from '#core/model/operation.ts'
import { formatOperationSpecifics } from './account-text.ts'

test('an operation tells its first amount, whom it is about, and nothing else', () => {
  const extra = { bondedAmount: '25000000000', unbondedAmount: '7', validators: ['1a', '1b'] }
  const [unit] = getCryptoCurrencyById('polkadot').units
  expect(formatOperationSpecifics({ extra } as unknown as Operation, unit)).toMatch(
    /^\n {4}1a\n {4}1b\n {4}bondedAmount: 2\.5\sDOT$/,
  )
  expect(formatOperationSpecifics({ extra: {} } as Operation)).toBe('')
})
