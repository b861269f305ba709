import { expect, it } from 'vitest'
import { makeTestAccount, makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { HistoryOperationRow } from '../rows/history-operation-row.ts'
import { listFlatItems } from './flat-items.ts'

it('puts what still waits first, and the rest below its days', () => {
  const account = makeTestAccount('0x1')
  const makeRow = (date: Date, isPending = false) =>
    new HistoryOperationRow({
      account,
      parentAccount: undefined,
      operation: makeTestOperation(account.id, { date }),
      isPending,
      isUnread: false,
    })
  const rows = [
    makeRow(new Date(2026, 4, 3, 10)),
    makeRow(new Date(2026, 4, 3, 0, 0, 1), true),
    makeRow(new Date(2026, 4, 3)),
    makeRow(new Date(2026, 4, 2, 23, 59, 59)),
  ]
  expect(listFlatItems(rows, 'home')).toEqual([
    { type: 'section-header', labelKey: 'history.pending', count: 1 },
    1,
    { type: 'day-header', day: new Date(2026, 4, 3) },
    0,
    2,
    { type: 'day-header', day: new Date(2026, 4, 2) },
    3,
  ])
  expect(listFlatItems([], 'home')).toEqual([])
})
