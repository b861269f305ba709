import { expect, test } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { xrpMockBridge } from './mock-bridge.ts'

const balance = new BigNumber(100_000_000)
const account = makeTestAccount('rOwn', { currency: getCryptoCurrencyById('ripple'), balance })

test.each([
  ['a payment', { amount: new BigNumber(5_000_000) }, {}],
  ['everything', { useAllAmount: true }, { amount: 'NotEnoughSpendableBalance' }],
  ['nothing', {}, { amount: 'AmountRequired' }],
  [
    'too little for a new account',
    { amount: new BigNumber(5_000_000), recipient: 'rnew' },
    { amount: 'NotEnoughBalanceBecauseDestinationNotCreated' },
  ],
  [
    'to itself',
    { amount: new BigNumber(5_000_000), recipient: 'rOwn' },
    { recipient: 'InvalidAddressBecauseDestinationIsAlsoSource' },
  ],
])('%s', async (_case, patch, expected) => {
  const { createTransaction, getTransactionStatus } = xrpMockBridge.accountBridge
  const transaction = { ...createTransaction(account), recipient: 'rOther', ...patch }
  const { errors } = await getTransactionStatus(account, transaction)
  const names = Object.entries(errors).map(([field, { name }]) => [field, name])
  expect(Object.fromEntries(names)).toEqual(expected)
})
