import { isCurrencySupported } from '#core/coin-modules/supported-currencies.ts'
import { defineError } from '#core/errors/typed-error.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { listTokenAccounts } from './account-parts.ts'

const CurrencyNotSupported = defineError<{ currencyName: string }>('CurrencyNotSupported')

/** Why this version of the app cannot handle the account, if it cannot. */
export function checkAccountSupport(account: Account): Error | undefined {
  if (isCurrencySupported(account.currency)) return undefined
  const currencyName = account.currency.name
  return new CurrencyNotSupported(`${currencyName} is not supported`, { currencyName })
}

/** Beside the time that the chain takes for a block. */
const SYNC_TOLERANCE = 10 * 60 * 1000

export function isUpToDateAccount(account: Account, now = Date.now()): boolean {
  const blockTime = (account.currency.blockAvgTime ?? 0) * 1000
  const age = now - account.lastSyncDate.getTime()
  // Only a clock that was wrong has synchronised in the future.
  return age >= 0 && age <= blockTime + SYNC_TOLERANCE
}

/** Counts the operations that the chain knows, because the list may be pruned. */
export function isAccountEmpty(account: AccountLike): boolean {
  return (
    account.operationsCount === 0 &&
    account.balance.isZero() &&
    listTokenAccounts(account).length === 0
  )
}
