import { expect, it } from 'vitest'
import {
  makeTestAccount,
  makeTestOperation,
  makeTestTokenAccount,
} from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { describeOperation, findOperation } from './operation-facts.ts'

const account = makeTestAccount('0x1', { blockHeight: 100 })
const make = (fields: Partial<Operation>) =>
  makeTestOperation(account.id, { value: new BigNumber(10), fee: new BigNumber(1), ...fields })
const describe = (operation: Operation, mainAccount: Account = account) =>
  describeOperation({ operation, account: mainAccount, mainAccount }, 6)

it.each<[string, Partial<Operation>, ReturnType<typeof describe>['status'], number]>([
  ['not in a block', { blockHeight: null }, 'waiting', 0],
  ['in a block that the account has not heard of', { blockHeight: 102 }, 'waiting', 1],
  ['in the fifth block from the top', { blockHeight: 96 }, 'waiting', 5],
  ['in the sixth', { blockHeight: 95 }, 'confirmed', 6],
  ['refused', { blockHeight: 95, hasFailed: true }, 'failed', 6],
])('tells how far a payment is that is %s', (_, fields, status, count) => {
  expect(describe(make(fields))).toMatchObject({ status, confirmations: { count, required: 6 } })
})

it.each<[string, Partial<Operation>, { sent?: string; fee?: string }]>([
  ['a payment', { type: 'OUT' }, { sent: '9', fee: '1' }],
  ['one that failed', { type: 'OUT', hasFailed: true }, { fee: '1' }],
  ['something received, whose fee the sender paid', { type: 'IN' }, {}],
  ['staking', { type: 'STAKE' }, { fee: '1' }],
])('parts the cost of %s', (_, fields, { sent, fee }) => {
  const facts = describe(make(fields))
  expect([facts.sent?.toFixed(), facts.fee?.amount.toFixed()]).toEqual([sent, fee])
})

it.each<[Operation['type'], isOnlyFee: boolean]>([
  ['STAKE', true],
  ['DELEGATE', false], // what it was worth has left the balance
  ['FEES', false], // is about nothing else
])('tells whether %s has cost only the fee', (type, isOnlyFee) => {
  expect(describe(make({ type })).costsOnlyFee).toBe(isOnlyFee)
})

it('finds the token that a fee was paid for, and its fee in the coin of the chain', () => {
  const token = makeTestTokenAccount(account)
  const transfer = { ...make({ type: 'OUT', hash: 'a' }), id: 'transfer', accountId: token.id }
  const fee = make({ type: 'FEES', hash: 'a' })
  const other = make({ type: 'IN', hash: 'b' })
  const subAccounts = [{ ...token, operations: [transfer] }]
  const mainAccount = { ...account, operations: [fee, other], subAccounts }

  const [related, ...others] = describe(fee, mainAccount).related
  expect(related).toMatchObject({ operation: transfer, account: { id: token.id } })
  expect(others).toEqual([])

  const found = findOperation([mainAccount], { operationId: 'transfer', accountId: token.id })
  expect(found && describeOperation(found, 1)).toMatchObject({
    sent: undefined,
    fee: { currency: account.currency },
    related: [{ operation: fee }],
  })
})

it('still finds a payment that the chain confirmed under another type', () => {
  const pending = make({ type: 'OUT', hash: 'a' })
  const confirmed = make({ type: 'CONTRACT_CALL', hash: 'a' })
  const find = (fields: Partial<Account>) =>
    findOperation([{ ...account, ...fields }], { operationId: pending.id, accountId: account.id })
  expect(find({ pendingOperations: [pending] })?.operation).toBe(pending)
  expect(find({ operations: [confirmed] })?.operation).toBe(confirmed)
  expect(find({ operations: [make({ hash: 'b' })] })).toBeUndefined()
})
