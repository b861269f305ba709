import { expect, test } from 'vitest'
import { toPlain, toTreeRows } from './plain-value.ts'

test('a tree shows 80 fields, simple lists in one line, and the size of the others', () => {
  const fields = Object.fromEntries(Array.from({ length: 81 }, (_, index) => [`f${index}`, index]))
  expect(toTreeRows(fields)).toHaveLength(81)
  expect(toTreeRows(fields).at(-1)).toEqual({ label: '…', value: 'more fields' })
  expect(toTreeRows({ list: [1, 2, 3], records: [{ a: 1 }] })).toEqual([
    { label: 'list', value: '1, 2, 3' },
    {
      label: 'records',
      value: '(1)',
      children: [{ label: '0', value: '(1)', children: [{ label: 'a', value: '1' }] }],
    },
  ])
})

test('neither circles nor getters that throw stop it, and the recovery phrase stays hidden', () => {
  const value: Record<string, unknown> = {
    seedWordIndex: 3,
    error: new Error('no'),
    run() {},
    get broken() {
      throw new Error()
    },
  }
  value.self = value
  expect(toPlain(value)).toEqual({
    error: { name: 'Error', message: 'no' },
    broken: '…',
    self: '…',
  })
})
