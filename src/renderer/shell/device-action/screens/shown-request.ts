import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import type { AppRequest } from '#device/connect-app/app-request.ts'

/** What screens show of a device action's request. Each action asks for some of it. */
export type ShownRequest = Pick<AppRequest, 'appName' | 'currency' | 'tokenCurrency'> & {
  account?: AccountLike | null
  parentAccount?: Account | null
  /** A text when someone else has built it. */
  transaction?: TransactionCommon | string | null
  status?: TransactionStatus | null
  manifestId?: string
  manifestName?: string
  /** What is paid for something else, without `account`. */
  exchange?: { fromAccount: AccountLike }
}

/** Empty for requests that concern no currency. */
export function getCurrencyName(request: ShownRequest): string {
  const { tokenCurrency, currency, exchange, account = exchange?.fromAccount } = request
  const concerned = tokenCurrency ?? (account ? getAccountCurrency(account) : currency)
  return concerned?.name ?? ''
}
