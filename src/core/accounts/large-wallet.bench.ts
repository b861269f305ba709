import { BigNumber } from '#core/amounts/big-number.ts'
import { countervaluePairId } from '#core/countervalues/rates.ts'
import type { Currency } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import type { Account } from '#core/model/account.ts'
import { mergeOperations } from '#core/operations/merge-operations.ts'
import { getPortfolio } from '#core/portfolio/portfolio.ts'
import { type Bench, compare, timeOf } from '../../../scripts/bench/bench.ts'
import { makeLargeWalletText, readLargeWallet } from '../../../scripts/bench/large-wallet.ts'
import { makeTestAccount, makeTestOperation } from './account-fixtures.ts'
import { flattenAccounts, getAccountCurrency } from './account-parts.ts'

const bench: Bench = async () => {
  const text = makeLargeWalletText()
  const accounts = await readLargeWallet(text)
  await measureReading(text)
  await measureMerging()
  await measurePortfolio(accounts)
}
export default bench

function measureReading(text: string): Promise<void> {
  return compare({
    what: 'Read 200 stored accounts',
    ours: () => timeOf(() => readLargeWallet(text)),
    against: 'JSON.parse of the same text',
    theirs: () => timeOf(() => JSON.parse(text)),
    aim: 2,
  })
}

const KNOWN = 50_000
const PAGE = 100

function measureMerging(): Promise<void> {
  const { id } = makeTestAccount('0xab')
  const operations = Array.from({ length: KNOWN + PAGE }, (_, index) =>
    makeTestOperation(id, {
      hash: `hash${index}`,
      value: new BigNumber(index),
      date: new Date(Date.UTC(2026, 0, 1) - index * 60_000),
    }),
  )
  const known = operations.slice(PAGE)
  const page = operations.slice(0, PAGE)
  const merging = {
    what: `Merge ${PAGE} new operations into ${KNOWN}`,
    ours: () => timeOf(() => mergeOperations(known, page)),
    against: 'a copy of the list',
    theirs: () => timeOf(() => [...page, ...known]),
    aim: 4,
  }
  return compare(merging, 50)
}

async function measurePortfolio(accounts: Account[]): Promise<void> {
  const dollar = findFiatCurrency('USD') as Currency
  const currencies = new Set(flattenAccounts(accounts).map(getAccountCurrency))
  const rates = Object.fromEntries(
    [...currencies].map(from => [
      countervaluePairId({ from, to: dollar }),
      {
        latest: { price: 1, time: Date.now() },
        history: { daily: {}, hourly: {}, askedFrom: '', askedTo: '' },
      },
    ]),
  )
  const measure = (listed: Account[]) =>
    timeOf(() => getPortfolio(flattenAccounts(listed), 'year', rates, dollar))
  // What is known of an account is kept with the account itself.
  const copy = () =>
    accounts.map(account => ({
      ...account,
      subAccounts: account.subAccounts?.map(one => ({ ...one })),
    }))
  const addAll = () => {
    let sum = 0
    for (const { operations } of flattenAccounts(accounts))
      for (const { value } of operations) sum += value.toNumber()
    return sum
  }
  const yardstick = { against: 'a sum over all operations', theirs: () => timeOf(addAll) }
  await compare({
    what: 'Portfolio of a year, first time',
    ours: () => measure(copy()),
    ...yardstick,
    aim: 4,
  })
  await compare({
    what: 'Portfolio of a year, after one account changed',
    ours: () => measure(accounts.with(100, { ...(accounts[100] as Account) })),
    ...yardstick,
    aim: 1,
  })
}
