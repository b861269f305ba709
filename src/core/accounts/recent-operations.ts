import type { Account } from '#core/model/account.ts'
import { changeHolders } from './account-parts.ts'

const ALWAYS_KEPT = 500
const KEPT_FOR = 366 * 24 * 60 * 60 * 1000

/**
 * The account as it is stored: with its newest operations and those of the last year. A sync from
 * the first block brings the others back.
 */
export function withRecentOperations(account: Account, now = Date.now()): Account {
  return changeHolders(account, holder => ({
    ...holder,
    operations: holder.operations.filter(
      ({ date }, index) => index < ALWAYS_KEPT || now - date.getTime() < KEPT_FOR,
    ),
  }))
}
