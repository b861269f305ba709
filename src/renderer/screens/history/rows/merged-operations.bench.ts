import { flattenAccounts } from '#core/accounts/account-parts.ts'
import type { Account } from '#core/model/account.ts'
import { type Bench, median, timeOf } from '../../../../../scripts/bench/bench.ts'
import { readLargeWallet } from '../../../../../scripts/bench/large-wallet.ts'
import { getMergedOperationsSorted } from './merged-operations.ts'
import { makeOperationFilter } from './operation-filter.ts'

const bench: Bench = async () => {
  const accounts = await readLargeWallet()
  const operations = flattenAccounts(accounts).flatMap(account => account.operations)
  const theirs = await median(() =>
    timeOf(() => operations.toSorted((a, b) => b.date.getTime() - a.date.getTime())),
  )
  // Rows are remembered by their filter.
  const makeFilter = () =>
    makeOperationFilter({ shouldFilterTokenOps: true, addressPoisoningFamilies: null })
  const merge = (accounts: Account[], filter = makeFilter()) =>
    getMergedOperationsSorted(accounts, null, {}, filter)

  const filter = makeFilter()
  merge(accounts, filter)
  const times = {
    'first time': await median(() => timeOf(() => merge(accounts))),
    'after the sync of one account': await median(() => {
      merge(accounts, filter)
      const synced = accounts.with(100, { ...(accounts[100] as Account) })
      return timeOf(() => merge(synced, filter))
    }),
    again: await median(() => timeOf(() => merge(accounts, filter))),
  }
  return Object.entries(times).map(([when, ours]) => ({
    what: `History of ${operations.length} operations, ${when}`,
    ours,
    against: 'sorting them by date',
    theirs,
  }))
}
export default bench
