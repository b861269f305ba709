import { expect, test } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'
import { getFilecoinDeviceFields } from './device-fields.ts'

test('gas is counted, its prices are amounts', async () => {
  const fields = await getFilecoinDeviceFields({
    account: makeTestAccount('f1', { currency: getCryptoCurrencyById('filecoin') }),
    transaction: {
      family: 'filecoin',
      recipient: 'f1b76syipzq7fzisp2rgyiayxfrkunbsj42m4o4jq',
      amount: new BigNumber(1),
      gasLimit: new BigNumber(2_100_000),
      gasFeeCap: new BigNumber(100_000),
    },
    status: { amount: new BigNumber(1), estimatedFees: new BigNumber(0) } as TransactionStatus,
  })
  expect(fields).toMatchObject([
    { label: 'Amount' },
    { label: 'Gas Limit', value: '2100000' },
    { label: 'Gas Fee Cap', value: '0.0000000000001\u00a0FIL' },
    { label: 'Method', value: 'Transfer' },
  ])
})
