import { flattenAccounts } from '#core/accounts/account-parts.ts'
import type { Account } from '#core/model/account.ts'
import { type Bench, compare, timeOf } from '../../../../../scripts/bench/bench.ts'
import { readLargeWallet } from '../../../../../scripts/bench/large-wallet.ts'
import { getMergedOperationsSorted } from './merged-operations.ts'
import { makeOperationFilter } from './operation-filter.ts'

const bench: Bench = async () => {
  const accounts = await readLargeWallet()
  const operations = flattenAccounts(accounts).flatMap(account => account.operations)
  // Rows are remembered by their filter.
  const makeFilter = () =>
    makeOperationFilter({ shouldFilterTokenOps: true, addressPoisoningFamilies: null })
  const merge = (accounts: Account[], filter = makeFilter()) =>
    getMergedOperationsSorted(accounts, null, {}, filter)

  const filter = makeFilter()
  merge(accounts, filter)
  const measure = (when: string, aim: number, ours: () => Promise<number>) =>
    compare({
      what: `History of ${operations.length} operations, ${when}`,
      ours,
      against: 'sorting them by date',
      theirs: () =>
        timeOf(() => operations.toSorted((a, b) => b.date.getTime() - a.date.getTime())),
      aim,
    })
  await measure('first time', 4, () => timeOf(() => merge(accounts)))
  await measure('after the sync of one account', 1, () => {
    merge(accounts, filter)
    const synced = accounts.with(100, { ...(accounts[100] as Account) })
    return timeOf(() => merge(synced, filter))
  })
  await measure('again', 0.1, () => timeOf(() => merge(accounts, filter)))
}
export default bench
