import { firstValueFrom } from 'rxjs'
import { expect, test } from 'vitest'
import {
  makeTestAccount,
  makeTestOperation,
  makeTestTokenAccount,
} from '#core/accounts/account-fixtures.ts'
import { listOlderMovements } from '#core/accounts/recent-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getPendingAmount } from '#core/generic-bridge/reading/chain-balances.ts'
import type { Account, TokenAccount } from '#core/model/account.ts'
import type { BalanceMovement } from '#core/model/balance-history.ts'
import type { Operation } from '#core/model/operation.ts'
import type { SwapHistoryEntry } from '#core/model/swap-history.ts'
import { createAccountSync } from './account-sync.ts'

const ADDRESS = '0x01'
const HOUR = 3_600_000
const { id } = makeTestAccount(ADDRESS)

function makeOperation(hash: string, day: number, fields: Partial<Operation> = {}): Operation {
  const date = new Date(Date.UTC(2024, 0, day))
  return makeTestOperation(id, { hash, date, blockHeight: day, ...fields })
}

async function syncWith(shape: Partial<Account>, before: Account, latest = before) {
  const sync = createAccountSync({ getAccountShape: async () => shape })
  return (await firstValueFrom(sync(before, { paginationConfig: {} })))(latest)
}

test('a pending operation stays until its transaction or another with its number or coins is in a block', async () => {
  const now = new Date()
  const numbered = (sequence: number) => ({ transactionSequenceNumber: new BigNumber(sequence) })
  const pendingOperations = [
    makeTestOperation(id, { hash: 'waiting', date: now, ...numbered(7) }),
    makeTestOperation(id, { hash: 'confirmed', date: now }),
    makeTestOperation(id, { hash: 'replaced', date: now, ...numbered(6) }),
    makeTestOperation(id, { hash: 'outrun', extra: { inputs: ['a-0', 'b-1'] } }),
    makeTestOperation(id, { hash: 'first', extra: { inputs: ['c-0'] } }),
    makeTestOperation(id, { hash: 'old', date: new Date(0), validUntilHeight: 49 }),
  ]
  const operations = [
    makeOperation('confirmed', 3),
    makeOperation('replacement', 2, { senders: [ADDRESS], ...numbered(6) }),
    makeOperation('received', 1, { type: 'IN', senders: ['0x02'], ...numbered(7) }),
    makeOperation('second', 1, { extra: { inputs: ['b-1'] } }),
    makeOperation('unconfirmed', 1, { extra: { inputs: ['c-0'] }, blockHeight: null }),
  ]
  const before = makeTestAccount(ADDRESS)
  // They were broadcast while the sync was on its way.
  const synced = await syncWith({ operations, blockHeight: 50 }, before, {
    ...before,
    pendingOperations,
  })
  expect(synced.pendingOperations.map(({ hash }) => hash)).toEqual(['waiting', 'first', 'old'])
})

test('a payment in a token stays until the token’s own list has it, for three hours at most', async () => {
  const before = makeTestAccount(ADDRESS)
  const token = makeTestTokenAccount(before)
  const paid = { date: new Date(Date.now() - 2 * HOUR), blockHeight: 5 }
  const main = [
    makeTestOperation(id, { hash: 'late', type: 'FEES', ...paid }),
    makeTestOperation(id, { hash: 'refused', type: 'FEES', ...paid, hasFailed: true }),
    makeTestOperation(id, { hash: 'listed', type: 'FEES', ...paid }),
    makeTestOperation(id, { hash: 'old', ...paid, date: new Date(Date.now() - 3 * HOUR) }),
  ]
  const pendingOperations = main.map(({ hash }) => makeTestOperation(token.id, { hash }))
  const operations = [makeTestOperation(token.id, { hash: 'listed', ...paid })]
  const subAccounts = [{ ...token, pendingOperations }]
  const shape = { operations: main, subAccounts: [{ ...token, operations }] }
  const { subAccounts: [synced] = [] } = await syncWith(shape, { ...before, subAccounts })
  expect(synced?.pendingOperations).toMatchObject([{ hash: 'late', blockHeight: 5 }])
  // The balance is without it already.
  expect(getPendingAmount(synced as TokenAccount).toNumber()).toBe(0)
})

test('operations that are no longer stored still count', async () => {
  const stored = [makeOperation('d', 4), makeOperation('c', 3)]
  const creationDate = new Date(Date.UTC(2024, 0, 1))
  const before = makeTestAccount(ADDRESS, { operations: stored, operationsCount: 4, creationDate })

  const news = await syncWith({ operations: [makeOperation('e', 5)] }, before)
  expect(news).toMatchObject({ operationsCount: 5, creationDate })

  const all = ['e', 'd', 'c', 'b', 'a'].map((hash, index) => makeOperation(hash, 5 - index))
  const whole = await syncWith({ operations: all }, before)
  expect(whole).toMatchObject({ operationsCount: 5, creationDate })
  expect(whole.operations[2]).toBe(stored[1])
  // Stored operations that are damaged are none.
  const damaged = await syncWith({ operations: all }, { ...before, operations: [] })
  expect(damaged).toMatchObject({ operationsCount: 5 })
  // Some services list only a few years.
  const olderMovements = [1, 2].map((day): BalanceMovement => [Date.UTC(2024, 0, day), 1])
  const part = await syncWith({ operations: all.slice(0, 4) }, { ...before, olderMovements })
  expect(part).toMatchObject({ operationsCount: 5 })
  expect(listOlderMovements(part)).toEqual([olderMovements[0]])
})

test('what was swapped from a token is known after the user has hidden it, too', async () => {
  const before = makeTestAccount(ADDRESS)
  const { id: payerId } = makeTestTokenAccount(before)
  const payment = makeTestOperation(payerId, { date: new Date(5) })
  const swap = { swapId: 'one', operationId: payment.id } as SwapHistoryEntry
  const payer = makeTestTokenAccount(before, { operations: [payment], swapHistory: [swap] })
  const other = makeTestTokenAccount(before, { id: 'other' })
  const account = { ...before, subAccounts: [payer, other] }
  const { subAccounts } = await syncWith({ subAccounts: [] }, account)
  const swapHistory = [{ ...swap, paidAt: payment.date }]
  expect(subAccounts).toMatchObject([{ id: payerId, operations: [], swapHistory }])
})

test('an id of an older version is replaced, and the history read anew', async () => {
  const old = { ...makeTestAccount(ADDRESS), id: id.replace(':2:', ':1:') }
  const before = { ...old, operations: [makeTestOperation(old.id)], operationsCount: 1 }
  expect(await syncWith({}, before)).toMatchObject({ id, operations: [], operationsCount: 0 })
})

test('an operation without a date ends the sync, since it could not be stored', async () => {
  const before = makeTestAccount(ADDRESS)
  const operations = [makeOperation('a', 1), makeOperation('b', Number.NaN)]
  await expect(syncWith({ operations }, before)).rejects.toThrow('without a date')
})

test.each([
  [{ balance: new BigNumber(Number.NaN) }, 'is no number'],
  [{ balance: new BigNumber(-1) }, 'below 0'],
  [{ blockHeight: 0 }, 'is no number'],
])('the sync ends at %o, which is no sum and no height', async (shape, message) => {
  await expect(syncWith(shape, makeTestAccount(ADDRESS))).rejects.toThrow(message)
})
