import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import type { AccountLike } from '#core/model/account.ts'

export type AccountShare = {
  account: AccountLike
  currency: CryptoOrTokenCurrency
  /** Of all given accounts, from 0 to 1. */
  distribution: number
  amount: BigNumber
}

/** The largest share first. Hidden accounts have no row, but their part of the whole. */
export function listAccountShares(
  accounts: readonly AccountLike[],
  hiddenIds: readonly string[],
): AccountShare[] {
  const total = BigNumber.sum(0, ...accounts.map(({ balance }) => balance))
  return accounts
    .map(account => ({
      account,
      currency: getAccountCurrency(account),
      distribution: total.isZero() ? 0 : account.balance.div(total).toNumber(),
      amount: account.balance,
    }))
    .filter(({ currency }) => !hiddenIds.includes(currency.id))
    .sort((a, b) => b.distribution - a.distribution)
}

/** In per cent with at most two decimals, rounded down: only everything is 100. */
export function toSharePercent(share: number): number {
  return Math.floor(share * 10_000) / 100
}
