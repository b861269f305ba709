import { expect, test, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { KovaConfig } from '#core/config/kova-config.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { type AleoAccount, createAleoResources } from '../account.ts'
import type { AleoTransaction } from '../transaction.ts'
import { chooseRecords } from './choose-records.ts'
import { countSpentRecords, findRecordLimit, listQuickAmounts } from './record-use.ts'

const currency = getCryptoCurrencyById('aleo')

const hold = (...values: number[]): AleoAccount => ({
  ...makeTestAccount('aleo1', { currency }),
  aleoResources: {
    ...createAleoResources(''),
    unspentPrivateRecords: values.map((value, index) => ({
      record_ciphertext: '',
      commitment: String(index),
      tag: '',
      microcredits: String(value),
      decryptedData: {},
    })),
  },
})

const ones = (count: number) => Array.from({ length: count }, () => 1)

test.each<[string, number[], number | 'all', number, number[], number?]>([
  ['the smallest that is enough alone', [1, 5, 3, 0], 2, 0, [3]],
  ['else the largest, as few as possible', [1, 5, 3], 7, 0, [5, 3]],
  ['all of them', [5, 3, 1], 9, 0, [5, 3, 1]],
  ['none where more are needed than one payment can spend', ones(15), 15, 0, []],
  ['fourteen at most', ones(15), 'all', 0, ones(14)],
  ['another one for the fee', [5, 3, 1], 7, 1, [5, 3], 1],
  ['none that only leaves too small ones for the fee', [100, 10, 5, 1], 111, 2, [100, 10, 1], 5],
  ['all but the one for the fee', [5, 3, 2], 'all', 1, [5, 3], 2],
])('a private payment takes %s', (_, values, wanted, fee, expected, expectedFee) => {
  const transaction = { amount: new BigNumber(wanted), useAllAmount: wanted === 'all' }
  const chosen = chooseRecords(hold(...values), transaction, new BigNumber(fee))
  expect(chosen.amount.map(one => Number(one.microcredits))).toEqual(expected)
  expect(chosen.fee && Number(chosen.fee.microcredits)).toBe(expectedFee)
})

test('who pays from many records is told what that means', () => {
  vi.spyOn(KovaConfig, 'getValueByKey').mockReturnValue({ isFeeSponsored: true })
  const transaction = {
    mode: 'transfer_private',
    amount: new BigNumber(3),
    useAllAmount: false,
  } as AleoTransaction
  const payment = { account: hold(...ones(20)), transaction }
  expect(countSpentRecords(payment)).toBe(3)
  expect(findRecordLimit(payment)).toEqual({ most: new BigNumber(14), count: 14 })
  const few = { account: hold(4, 2, 1), transaction }
  expect(findRecordLimit(few)).toBeUndefined()
  expect(listQuickAmounts(few)).toEqual([
    { name: 'fast', amount: new BigNumber(6), count: 2, isMost: false },
    { name: 'balanced', amount: new BigNumber(7), count: 3, isMost: true },
  ])
  vi.restoreAllMocks()
})
