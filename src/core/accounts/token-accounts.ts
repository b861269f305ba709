import { BigNumber } from '#core/amounts/big-number.ts'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import type { Account, TokenAccount } from '#core/model/account.ts'
import { encodeTokenAccountId } from './account-id.ts'
import { listTokenAccounts } from './account-parts.ts'
import { EMPTY_BALANCE_HISTORY_CACHE } from './balance-history-cache.ts'

/** What an account looks like for a token that it does not hold yet. */
export function makeEmptyTokenAccount(
  account: Pick<Account, 'id'>,
  token: TokenCurrency,
): TokenAccount {
  return {
    type: 'TokenAccount',
    id: encodeTokenAccountId(account.id, token),
    parentId: account.id,
    token,
    balance: new BigNumber(0),
    spendableBalance: new BigNumber(0),
    creationDate: new Date(),
    operationsCount: 0,
    operations: [],
    pendingOperations: [],
    balanceHistoryCache: EMPTY_BALANCE_HISTORY_CACHE,
    swapHistory: [],
  }
}

export function getTokenAccount(account: Account, token: TokenCurrency): TokenAccount {
  return (
    listTokenAccounts(account).find(subAccount => subAccount.token.id === token.id) ??
    makeEmptyTokenAccount(account, token)
  )
}
