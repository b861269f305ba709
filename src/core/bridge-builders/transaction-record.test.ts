import { expect, test } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import { NotEnoughSpendableBalance } from '#core/errors/coin-errors.ts'
import {
  fromTransactionCommonRaw,
  fromTransactionStatusRaw,
  toTransactionCommonRaw,
  toTransactionStatusRaw,
  updateTransactionIfChanged,
} from './transaction-record.ts'

const amount = new BigNumber('1000000000000000000000000')

test('a transaction and its status survive storage', () => {
  const transaction = { amount, recipient: 'r', useAllAmount: false, subAccountId: null }
  const raw = toTransactionCommonRaw(transaction)
  expect(raw).toEqual({ ...transaction, amount: '1000000000000000000000000' })
  expect(fromTransactionCommonRaw(JSON.parse(JSON.stringify(raw)))).toEqual(transaction)

  const error = new NotEnoughSpendableBalance('too little', { minimumAmount: '10 XRP' })
  const status = { errors: { amount: error }, warnings: {}, estimatedFees: amount, amount }
  const stored = toTransactionStatusRaw({ ...status, totalSpent: amount })
  expect(fromTransactionStatusRaw(stored).errors.amount).toMatchObject({
    name: 'NotEnoughSpendableBalance',
    message: 'too little',
    minimumAmount: '10 XRP',
  })
  const damaged = { ...stored, errors: { amount: 'not json' } }
  expect(fromTransactionStatusRaw(damaged).errors.amount?.message).toBe('unknown reason')
})

test('an update without effect gives the same transaction', () => {
  const transaction = { amount, recipient: 'r' }
  expect(updateTransactionIfChanged(transaction, { amount: amount.plus(0) })).toBe(transaction)
  expect(updateTransactionIfChanged(transaction, { recipient: 's' })).toEqual({
    amount,
    recipient: 's',
  })
})
