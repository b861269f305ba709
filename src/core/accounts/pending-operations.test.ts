import { describe, expect, it } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Operation } from '#core/model/operation.ts'
import type { SwapHistoryEntry } from '#core/model/swap-history.ts'
import { makeTestAccount, makeTestOperation, makeTestTokenAccount } from './account-fixtures.ts'
import {
  addPendingOperation,
  hasOperationsPendingConfirmation,
  settlePendingOperation,
} from './pending-operations.ts'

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

  it.each([
    ['sped up', 'provider', 'new'],
    ['taken back', 'own address', 'old'],
  ])('keeps a swap with its payment when that is %s', (_what, recipient, expected) => {
    const fields = { ...sequence(7), recipients: ['provider'] }
    const payment = makeTestOperation(tokenAccount.id, { hash: 'old', ...fields })
    const swap = { operationId: payment.id, swapId: 'old' } as SwapHistoryEntry
    const subAccount = { ...tokenAccount, pendingOperations: [payment], swapHistory: [swap] }
    const part = { hash: 'new', ...fields, recipients: [recipient] }
    const subOperations = [makeTestOperation(tokenAccount.id, part)]
    const replacement = makeTestOperation(account.id, { ...part, subOperations })
    const sending = { ...replacement, sending: { since: 0, signature: '' } }
    const before = addPendingOperation({ ...account, subAccounts: [subAccount] }, sending)
    const [after] = settlePendingOperation(before, sending, replacement).subAccounts ?? []
    expect(after?.pendingOperations).toEqual(subOperations)
    const operationId = `${tokenAccount.id}-${expected}-OUT`
    expect(after?.swapHistory).toEqual([{ operationId, swapId: expected }])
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
