import { describe, expect, it } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Operation } from '#core/model/operation.ts'
import { makeTestAccount, makeTestOperation, makeTestTokenAccount } from './account-fixtures.ts'
import { addPendingOperation, hasOperationsPendingConfirmation } from './pending-operations.ts'

const parent = makeTestAccount('0xab')
const tokenAccount = makeTestTokenAccount(parent)
const account = { ...parent, subAccounts: [tokenAccount] }
const sequence = (value: number) => ({ transactionSequenceNumber: new BigNumber(value) })

describe('addPendingOperation', () => {
  it.each<[string, Partial<Operation>, Partial<Operation>, string[]]>([
    ['takes the place of the same sequence number', sequence(7), sequence(7), ['new']],
    ['stands beside another sequence number', sequence(7), sequence(8), ['new', 'old']],
    ['stands beside one when neither has a number', {}, {}, ['new', 'old']],
    [
      'takes the place of the transaction that it names',
      {},
      { transactionRaw: { family: 'bitcoin', amount: '1', recipient: '', replaceTxId: 'old' } },
      ['new'],
    ],
  ])('%s', (_, old, fresh, expected) => {
    const pending = makeTestOperation(account.id, { hash: 'old', ...old })
    const operation = makeTestOperation(account.id, { hash: 'new', ...fresh })
    const before = addPendingOperation(account, pending)
    const after = addPendingOperation(before, operation)
    expect(after.pendingOperations.map(({ hash }) => hash)).toEqual(expected)
    expect(before.pendingOperations).toEqual([pending])
  })

  it('shows a token transfer in both accounts until a sync finds it', () => {
    const transfer = makeTestOperation(tokenAccount.id)
    const operation = makeTestOperation(account.id, { type: 'FEES', subOperations: [transfer] })
    const after = addPendingOperation(account, operation)
    expect(after).toMatchObject({
      pendingOperations: [operation],
      subAccounts: [{ pendingOperations: [transfer] }],
    })
    expect(hasOperationsPendingConfirmation(after)).toBe(true)

    const [subAccount = tokenAccount] = after.subAccounts ?? []
    const confirmed = {
      ...after,
      operations: [operation],
      subAccounts: [{ ...subAccount, operations: [transfer] }],
    }
    expect(hasOperationsPendingConfirmation(confirmed)).toBe(false)
  })
})
