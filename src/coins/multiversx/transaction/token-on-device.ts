import { subAccountById } from '#core/accounts/account-parts.ts'
import type { Account } from '#core/model/account.ts'

/** What the device app must know of a token to show an amount of it. */
export type TokenOnDevice = { id: string; ticker: string; identifier: string; decimals: number }

export function describeToken(
  transaction: { subAccountId?: string | null } | { raw: string },
  account: Account,
): TokenOnDevice | undefined {
  const id = 'subAccountId' in transaction ? transaction.subAccountId : undefined
  const token = id ? subAccountById(account, id)?.token : undefined
  // The app takes no description of a token that cannot be divided.
  if (!token?.tokenIdentifier || !token.units[0].magnitude) return undefined
  return {
    id: token.id,
    ticker: token.ticker,
    identifier: token.tokenIdentifier,
    decimals: token.units[0].magnitude,
  }
}
