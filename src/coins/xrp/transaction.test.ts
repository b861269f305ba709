import { expect, test } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { getDeviceTransactionConfig } from './transaction/device-fields.ts'
import { xrpTransactionModule } from './transaction.ts'

const account = makeTestAccount('rOwn', { currency: getCryptoCurrencyById('ripple') })
const amount = new BigNumber(1_500_000)
const transaction = { family: 'xrp', recipient: 'rOther', amount, fees: null, tag: 0 }

test('the tag 0 is a tag, for the device and in logs', () => {
  const zero = new BigNumber(0)
  const status = { errors: {}, warnings: {}, estimatedFees: zero, amount, totalSpent: amount }
  expect(getDeviceTransactionConfig({ account, transaction, status })).toEqual([
    { type: 'amount', label: 'Amount' },
    { type: 'text', label: 'Tag', value: '0' },
  ])
  expect(xrpTransactionModule.formatTransaction(transaction, account).split('\n')).toEqual([
    '',
    'SEND 1.5\u00a0XRP',
    'TO rOther',
    'with fee=?',
    '  tag=0',
  ])
})
