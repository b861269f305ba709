// @vitest-environment jsdom
import { renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { makeTestAccount, makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { HistoryOperationRow } from './history-operation-row.ts'
import { useHistoryTable } from './history-table.tsx'

it('makes only the table rows that are shown', () => {
  const account = makeTestAccount('0x1')
  const facts = { account, parentAccount: undefined, isPending: false, isUnread: false }
  const history = Array.from(
    { length: 1000 },
    (_, index) =>
      new HistoryOperationRow({
        ...facts,
        operation: makeTestOperation(account.id, { hash: `${index}` }),
      }),
  )
  const { result } = renderHook(() => useHistoryTable(history))
  const { rows, rowsById } = result.current.getRowModel()
  expect(rows).toHaveLength(1000)
  expect(rows.slice(500, 520).map(row => row.original)).toEqual(history.slice(500, 520))
  expect(rows[500]).toBe(rows[500])
  expect(Object.keys(rowsById)).toHaveLength(20)
})
