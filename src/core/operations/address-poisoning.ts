import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { getEnv } from '#core/env/env.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'

/**
 * Anyone can move nothing between two addresses of some token contracts. Such a transfer plants a
 * look-alike of a known address in the history, in the hope that the user copies it.
 */
export function isAddressPoisoningOperation(
  operation: Operation,
  account: AccountLike,
  { families }: { families?: string[] | undefined } = {},
): boolean {
  if (account.type !== 'TokenAccount' || !operation.value.isZero()) return false
  const family = findCryptoCurrencyById(account.token.parentCurrencyId)?.family
  const suspected = families ?? getEnv('ADDRESS_POISONING_FAMILIES').split(',')
  return family !== undefined && suspected.includes(family)
}
