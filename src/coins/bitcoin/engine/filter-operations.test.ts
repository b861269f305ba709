import { expect, test } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Operation } from '#core/model/operation.ts'
import { filterOperations } from './filter-operations.ts'

const makeOperation = (hash: string, inputs: string[], blockHeight: number | null): Operation => ({
  id: hash,
  hash,
  type: 'OUT',
  accountId: '',
  senders: [],
  recipients: [],
  value: new BigNumber(1),
  fee: new BigNumber(1),
  blockHash: null,
  date: new Date(0),
  blockHeight,
  extra: { inputs },
})

test.each([
  [
    'two that wait for the same output',
    [
      ['a', ['x'], null],
      ['b', ['x'], null],
    ],
    'ab',
  ],
  [
    'one of them in a block',
    [
      ['a', ['x', 'y'], null],
      ['b', ['x'], 7],
      ['c', ['y'], null],
    ],
    'bc',
  ],
  ['one that the explorer has listed for years', [['a', ['x'], null]], 'a'],
  [
    'new coins',
    [
      ['a', [`${'0'.repeat(64)}-1`], 7],
      ['b', [`${'0'.repeat(64)}-1`], 8],
    ],
    'ab',
  ],
] as [string, Parameters<typeof makeOperation>[], string][])('%s', (_what, operations, kept) => {
  const rest = filterOperations(operations.map(parts => makeOperation(...parts)))
  expect(rest.map(({ hash }) => hash).join('')).toBe(kept)
})

test('of two that wait for the same output, the later one can be preferred', () => {
  const [first, second] = ['a', 'b'].map(hash => makeOperation(hash, ['x'], null))
  const operations = [{ ...first, date: new Date(9) }, second] as Operation[]
  expect(filterOperations(operations, { preferNewerDate: true })).toEqual(operations.slice(0, 1))
})
