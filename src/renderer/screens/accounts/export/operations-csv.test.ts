import { expect, it } from 'vitest'
import {
  makeTestAccount,
  makeTestOperation,
  makeTestTokenAccount,
} from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { FiatCurrency } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { expandOperation } from '#core/operations/operation-parts.ts'
import { HistoryOperationRow } from '#renderer/screens/history/rows/history-operation-row.ts'
import { writeOperationsCsv } from './operations-csv.ts'

const details = {
  t: (key: string) => key.split('.').at(-1) ?? key,
  getAccountName: ({ type }: AccountLike) => type,
  getTypeName: ({ type }: HistoryOperationRow) => type,
  rates: {},
  counterValue: findFiatCurrency('USD') as FiatCurrency,
}
const facts = { isPending: false, isUnread: false }

it('writes exact amounts, and names that no spreadsheet takes for a formula', () => {
  const account = makeTestAccount('0x1')
  const token = makeTestTokenAccount(account)
  const evilName = '=HYPERLINK("evil"),1'
  const written = `"'=HYPERLINK(""evil""),1"`
  const sent = makeTestOperation(account.id, {
    type: 'OUT',
    hash: '0xabc',
    date: new Date(0),
    value: new BigNumber('1000000000000000000001'),
    fee: new BigNumber(1),
    recipients: ['0x2'],
  })
  const received = makeTestOperation(token.id, {
    type: 'IN',
    hash: '0xdef',
    date: new Date(0),
    value: new BigNumber(5),
    fee: new BigNumber(7),
    senders: ['0x3'],
  })
  // Its fee is an operation of the coin's account: spreadsheets would add it up twice.
  const paid = { ...received, type: 'OUT' as const, recipients: ['0x4'] }
  const csv = writeOperationsCsv(
    [
      new HistoryOperationRow({ ...facts, account, parentAccount: undefined, operation: sent }),
      ...[received, paid].map(
        operation =>
          new HistoryOperationRow({ ...facts, account: token, parentAccount: account, operation }),
      ),
    ],
    {
      ...details,
      getAccountName: ({ id }) => (id === account.id ? evilName : 'USD Coin'),
    },
  )
  expect(csv.split('\r\n').slice(1)).toEqual([
    `1970-01-01T00:00:00.000Z,${written},OUT,confirmed,-1000.000000000000000001,ETH,0.000000000000000001,ETH,,USD,0x2,0xabc`,
    `1970-01-01T00:00:00.000Z,${written},IN,confirmed,0.000005,TEST,,ETH,,USD,0x3,0xdef`,
    `1970-01-01T00:00:00.000Z,${written},OUT,confirmed,-0.000005,TEST,,ETH,,USD,0x4,0xdef`,
    '',
  ])
})

it('counts each payment of a batch once', () => {
  const account = makeTestAccount('SP1', { currency: getCryptoCurrencyById('stacks') })
  const pay = (value: number, fields: Partial<Operation> = {}) =>
    makeTestOperation(account.id, { value: new BigNumber(value).shiftedBy(6), ...fields })
  const parts = [2, 3].map(value => pay(value, { extra: { contract: 'send-many' } }))
  const batch = pay(5.1, { fee: new BigNumber(100_000), internalOperations: parts })
  const rows = expandOperation(batch).map(
    operation =>
      new HistoryOperationRow({ ...facts, account, parentAccount: undefined, operation }),
  )
  const lines = writeOperationsCsv(rows, details).split('\r\n').slice(1, -1)
  expect(lines.map(line => line.split(',')[4])).toEqual(['-0.1', '-2', '-3'])
})
