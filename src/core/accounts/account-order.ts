import type { BigNumber } from '#core/amounts/big-number.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { getDefaultAccountName } from './account-name.ts'
import { flattenAccounts, getAccountCurrency } from './account-parts.ts'

export type AccountOrder = 'name|asc' | 'name|desc' | 'balance|asc' | 'balance|desc'
export type AccountComparator = (a: AccountLike, b: AccountLike) => number

/** What the account counts for, in the user's currency. */
export type GetAccountWorth = (account: AccountLike) => BigNumber | number | null | undefined

const byText = new Intl.Collator(undefined, { numeric: true }).compare

/** An account without a countervalue stands below all others. */
export function getAccountComparator(
  order: AccountOrder,
  accountNames: Readonly<Record<string, string>>,
  getWorth: GetAccountWorth,
): AccountComparator {
  const nameOf = (account: AccountLike) =>
    accountNames[account.id] ?? getDefaultAccountName(account)
  const byName: AccountComparator = (a, b) => byText(nameOf(a), nameOf(b))

  const values = new WeakMap<AccountLike, number>()
  const worthOf = (account: AccountLike) => {
    const known = values.get(account)
    if (known !== undefined) return known
    const value = Number(getWorth(account) ?? -1)
    values.set(account, value)
    return value
  }
  const byBalance: AccountComparator = (a, b) => worthOf(a) - worthOf(b) || byName(a, b)

  const compare = order.startsWith('name') ? byName : byBalance
  return order.endsWith('desc') ? (a, b) => compare(b, a) : compare
}

/** The same list and the same accounts when nothing moves. */
export function sortAccountsWithSubAccounts(
  accounts: Account[],
  compare: AccountComparator,
): Account[] {
  const withSortedTokens = accounts.map(account => {
    const subAccounts = account.subAccounts && sortIfNeeded(account.subAccounts, compare)
    return subAccounts === account.subAccounts ? account : { ...account, subAccounts }
  })
  const changed = withSortedTokens.some((account, index) => account !== accounts[index])
  return sortIfNeeded(changed ? withSortedTokens : accounts, compare)
}

function sortIfNeeded<Item extends AccountLike>(items: Item[], compare: AccountComparator): Item[] {
  const sorted = items.toSorted(compare)
  return sorted.every((item, index) => item === items[index]) ? items : sorted
}

/** The flattened accounts without those of the listed currencies. */
export function filterBlacklistedTokenAccounts(
  accounts: AccountLike[],
  blacklistedTokenIds: readonly string[],
): AccountLike[] {
  if (blacklistedTokenIds.length === 0) return accounts
  const hidden = new Set(blacklistedTokenIds)
  return flattenAccounts(accounts).filter(account => !hidden.has(getAccountCurrency(account).id))
}
