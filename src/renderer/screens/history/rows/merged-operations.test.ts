import fc from 'fast-check'
import { expect, it, vi } from 'vitest'
import {
  makeTestAccount,
  makeTestOperation,
  makeTestTokenAccount,
} from '#core/accounts/account-fixtures.ts'
import { flattenAccounts } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { countervaluePairId } from '#core/countervalues/rates.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { Currency } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { getAccountRows, readAccountRows } from './account-rows.ts'
import { getMergedOperationsSorted } from './merged-operations.ts'
import { makeOperationFilter } from './operation-filter.ts'

const everything = makeOperationFilter({
  shouldFilterTokenOps: false,
  addressPoisoningFamilies: null,
})

/** Few dates and hashes, so that many are equal. */
const payments = fc.array(fc.record({ day: fc.nat(6), hash: fc.nat(8).map(String) }), {
  maxLength: 8,
})
const wallets = fc.array(
  fc.record({ own: payments, pending: payments, token: payments, hasToken: fc.boolean() }),
  { minLength: 1, maxLength: 6 },
)
type Wallet = typeof wallets extends fc.Arbitrary<infer Value> ? Value : never

const buildOperations = (id: string, list: { day: number; hash: string }[]) =>
  list
    .toSorted((a, b) => b.day - a.day)
    .map(({ day, hash }, index) =>
      makeTestOperation(id, {
        id: `${id} ${hash} ${index}`,
        hash,
        date: new Date(2024, 0, day),
        blockHeight: 99 + (day % 2),
      }),
    )

function buildAccounts(wallet: Wallet): Account[] {
  return wallet.map(({ own, pending, token, hasToken }, index) => {
    const account = makeTestAccount(`0x${index}`)
    const tokenAccount = makeTestTokenAccount(account)
    tokenAccount.operations = buildOperations(tokenAccount.id, token)
    return {
      ...account,
      operations: buildOperations(account.id, own),
      pendingOperations: buildOperations(account.id, pending).map(operation => ({
        ...operation,
        blockHeight: null,
      })),
      subAccounts: hasToken ? [tokenAccount] : [],
    }
  })
}

/** Everything in one list, sorted once. */
function mergeNaively(accounts: Account[]): [Operation, isPending: boolean][] {
  return accounts
    .flatMap(main =>
      flattenAccounts([main]).flatMap(({ operations, pendingOperations }) => [
        ...pendingOperations
          .filter(({ hash }) => operations.every(known => known.hash !== hash))
          .map((operation): [Operation, boolean] => [operation, true]),
        ...operations.map((operation): [Operation, boolean] => [
          operation,
          main.blockHeight - (operation.blockHeight ?? 0) + 1 < 2,
        ]),
      ]),
    )
    .sort(([a], [b]) => b.date.getTime() - a.date.getTime())
}

const twoConfirmations = { ETH: { confirmationsNb: 2 } }

it('gives what a naive merge gives, also after one account has changed', () => {
  fc.assert(
    fc.property(wallets, payments, (wallet, news) => {
      const merge = (accounts: Account[]) =>
        getMergedOperationsSorted(accounts, null, twoConfirmations, everything)
      const accounts = buildAccounts(wallet)
      const rows = merge(accounts)
      expect(rows.map(row => [row.operation, row.isPending])).toEqual(mergeNaively(accounts))
      expect(merge([...accounts])).toBe(rows)

      const [first, ...others] = accounts
      if (!first) throw new Error('no accounts')
      const changed = [{ ...first, operations: buildOperations(first.id, news) }, ...others]
      const rowsAfter = merge(changed)
      expect(rowsAfter.map(row => [row.operation, row.isPending])).toEqual(mergeNaively(changed))
      const isKept = ({ account, parentAccount }: (typeof rows)[0]) =>
        (parentAccount ?? account) !== first
      expect(rows.filter(isKept).every(row => rowsAfter.includes(row))).toBe(true)
    }),
  )
})

it('marks as unread what is newer than the last look', () => {
  const account = makeTestAccount('0x1')
  account.operations = buildOperations(
    account.id,
    [3, 2, 1].map(day => ({ day, hash: `${day}` })),
  )
  const listUnread = (lastSeen: string | null) =>
    getMergedOperationsSorted([account], lastSeen, {}, everything).map(({ isUnread }) => isUnread)
  expect(listUnread(new Date(2024, 0, 2).toISOString())).toEqual([true, false, false])
  expect(listUnread('nonsense')).toEqual([false, false, false])
  expect(listUnread(null)).toEqual([false, false, false])
})

it('a fee that a token has paid has no row among those of the coin', () => {
  const account = makeTestAccount('0x1')
  const sent = makeTestOperation(account.id, { type: 'OUT' })
  const fee = { type: 'FEES', extra: { feeCurrencyAddress: '0x2' } } as const
  account.operations = [
    makeTestOperation(account.id, { ...fee, id: 'frame', subOperations: [sent] }),
    makeTestOperation(account.id, { ...fee, id: 'alone' }),
    makeTestOperation(account.id, { ...fee, id: 'failed', subOperations: [sent], hasFailed: true }),
  ]
  const rows = getAccountRows(account, {}, everything)
  expect(rows.map(({ operation }) => operation.id)).toEqual(['alone', 'failed'])
})

const dollar = findFiatCurrency('USD') as Currency
const euro = findFiatCurrency('EUR') as Currency
const ether = getCryptoCurrencyById('ethereum')
const rate = (price: number) => ({ latest: { price, time: 0 } })

it.each([
  ['a zero', { value: 0 }, false],
  ['less than a cent', { value: 4e12 }, false],
  ['more than a cent', { value: 6e12 }, true],
  ['little that was staked', { value: 1, type: 'STAKE' as const }, true],
  ['something without a price', { value: 1, currencyId: 'bitcoin' }, true],
])(
  'while small values are hidden, %s is shown: %s',
  (_, {
    value,
    type,
    currencyId,
  }: { value: number; type?: 'STAKE'; currencyId?: string }, isShown) => {
    const filter = makeOperationFilter({
      shouldFilterTokenOps: false,
      addressPoisoningFamilies: null,
      shouldHideSmallValueTokenOperations: true,
      // 2000 dollars, in the money of someone who pays one euro for two dollars.
      countervaluesState: {
        [countervaluePairId({ from: ether, to: euro })]: rate(1000),
        [countervaluePairId({ from: dollar, to: euro })]: rate(0.5),
      },
      userCounterValueCurrency: euro,
    })
    const account = makeTestAccount('0x1', {
      currency: getCryptoCurrencyById(currencyId ?? 'ethereum'),
    })
    const operation = makeTestOperation(account.id, {
      value: new BigNumber(value),
      type: type ?? 'IN',
    })
    expect(filter(operation, account)).toBe(isShown)
  },
)

it('a long history is read in parts, and goes on where the time was over', () => {
  const account = makeTestAccount('0x1')
  const payments = Array.from({ length: 2_000 }, (_, hash) => ({ day: 1, hash: String(hash) }))
  account.operations = buildOperations(account.id, payments)
  let read = 0
  const filter = () => ++read > 0

  expect(readAccountRows(account, {}, filter, 0)).toBeUndefined()
  expect(read).toBe(0)
  const clock = vi.spyOn(performance, 'now')
  clock.mockReturnValueOnce(0).mockReturnValue(2)
  expect(readAccountRows(account, {}, filter, 1)).toBeUndefined()
  clock.mockRestore()
  expect(read).toBeGreaterThan(0)
  expect(read).toBeLessThan(payments.length)
  expect(getAccountRows(account, {}, filter)).toHaveLength(payments.length)
  expect(read).toBe(payments.length)
})
