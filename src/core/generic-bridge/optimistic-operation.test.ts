import { expect, test } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { GenericTransaction, OptimisticChanges } from '#core/model/coin-api.ts'
import type { Operation } from '#core/model/operation.ts'
import { describeOptimisticOperation } from './optimistic-operation.ts'

const account = makeTestAccount('0xown')
const amounts = { amount: new BigNumber(7), fee: new BigNumber(2) }
const token = { subAccountId: 'token' }

test.each<[string, Partial<GenericTransaction>, OptimisticChanges | undefined, string[]]>([
  ['a payment', {}, undefined, ['OUT 9']],
  ['a token payment', token, undefined, ['FEES 2', 'token OUT 7']],
  ['an approval, which moves no token', token, { subOperations: [] }, ['FEES 2']],
  [
    'a new token account',
    token,
    { type: 'OPT_IN', subOperations: [{ accountId: 'new', value: new BigNumber(0) }] },
    ['OPT_IN 2', 'new OPT_IN 0'],
  ],
])('%s', (_name, fields, changes, expected) => {
  const transaction = { family: 'evm', amount: amounts.amount, recipient: '0xother', ...fields }
  const hooks = { describeOptimisticOperation: () => changes }
  const operation = describeOptimisticOperation({ hooks }, account, transaction, amounts)
  const write = ({ type, value }: Operation) => `${type} ${value}`
  const parts = operation.subOperations ?? []
  expect([write(operation), ...parts.map(part => `${part.accountId} ${write(part)}`)]).toEqual(
    expected,
  )
})
