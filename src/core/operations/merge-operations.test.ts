import fc from 'fast-check'
import { describe, expect, it } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Operation } from '#core/model/operation.ts'
import { mergeOperations } from './merge-operations.ts'

const HOUR = 3_600_000

function makeOperation(id: string, hour: number, fields: Partial<Operation> = {}): Operation {
  return {
    id,
    hash: id,
    type: 'IN',
    accountId: 'account',
    date: new Date(hour * HOUR),
    value: new BigNumber(5),
    fee: new BigNumber(1),
    senders: ['a'],
    recipients: ['b'],
    blockHeight: hour,
    blockHash: null,
    extra: {},
    ...fields,
  }
}

describe('mergeOperations', () => {
  const known = [makeOperation('new', 30), makeOperation('old', 10)]

  it.each<[string, Partial<Operation>, boolean]>([
    ['nothing', { value: new BigNumber('5.0'), senders: ['a'] }, false],
    ['a date within half an hour', { date: new Date(30.4 * HOUR) }, false],
    ['sub-operations', { subOperations: [makeOperation('sub', 30)] }, false],
    ['a date beyond half an hour', { date: new Date(30.6 * HOUR) }, true],
    ['the block', { blockHeight: 31 }, true],
    ['the fee', { fee: new BigNumber(2) }, true],
    ['a recipient', { recipients: ['c'] }, true],
    ['the sequence number', { transactionSequenceNumber: new BigNumber(0) }, true],
    ['success', { hasFailed: true }, true],
    ['what contracts moved', { internalOperations: [makeOperation('inner', 30)] }, true],
  ])('when a sync changes %s', (_, fields, isReplaced) => {
    const fetched = makeOperation('new', 30, fields)
    const merged = mergeOperations(known, [fetched])
    if (isReplaced) expect(merged).toEqual([fetched, known[1]])
    else expect(merged).toBe(known)
  })

  it('gives what a naive merge gives, and keeps every unchanged object', () => {
    const operations = fc.uniqueArray(
      fc.record({ id: fc.nat(30).map(String), hour: fc.nat(50), fee: fc.nat(1) }),
      { selector: ({ id }) => id },
    )
    const build = (list: { id: string; hour: number; fee: number }[]) =>
      list
        .map(({ id, hour, fee }) => makeOperation(id, hour, { fee: new BigNumber(fee) }))
        .sort((a, b) => b.date.getTime() - a.date.getTime())

    fc.assert(
      fc.property(operations.map(build), operations.map(build), (before, fetched) => {
        const merged = mergeOperations(before, fetched)

        const expected = new Map([...before, ...fetched].map(one => [one.id, one]))
        expect(new Map(merged.map(one => [one.id, one]))).toEqual(expected)
        expect(merged).toHaveLength(expected.size)
        const dates = merged.map(({ date }) => date.getTime())
        expect(dates).toEqual(dates.toSorted((a, b) => b - a))
        for (const one of before) {
          const isUnchanged = fetched.every(
            ({ id, date, fee }) => id !== one.id || (+date === +one.date && fee.eq(one.fee)),
          )
          expect(merged.includes(one)).toBe(isUnchanged)
        }
      }),
    )
  })
})
