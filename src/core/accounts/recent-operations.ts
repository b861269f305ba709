import type { Account, AccountLike } from '#core/model/account.ts'

const ALWAYS_KEPT = 500
const KEPT_FOR = 366 * 24 * 60 * 60 * 1000

/**
 * The account as it is stored: with its newest operations and those of the last year. A sync from
 * the first block brings the others back.
 */
export function withRecentOperations(account: Account, now = Date.now()): Account {
  const subAccounts = account.subAccounts?.map(subAccount => prune(subAccount, now))
  return { ...prune(account, now), ...(subAccounts && { subAccounts }) }
}

function prune<Holder extends AccountLike>(account: Holder, now: number): Holder {
  const operations = account.operations.filter(
    ({ date }, index) => index < ALWAYS_KEPT || now - date.getTime() < KEPT_FOR,
  )
  return { ...account, operations }
}
