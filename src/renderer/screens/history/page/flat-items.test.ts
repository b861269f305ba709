import { expect, it, vi } from 'vitest'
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

  // A traveller's days begin at another hour.
  const before = listFlatItems(rows, 'home').length
  vi.stubEnv('TZ', new Date(0).getTimezoneOffset() === 0 ? 'Asia/Tokyo' : 'UTC')
  expect(listFlatItems(rows, 'home')).toHaveLength(before)
  expect(listFlatItems(rows, 'away')[2]).not.toEqual(listFlatItems(rows, 'home')[2])
  vi.unstubAllEnvs()
})
