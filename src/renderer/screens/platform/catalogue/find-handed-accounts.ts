import { getAccountAlias } from '#core/accounts/account-alias.ts'
import { flattenAccounts } from '#core/accounts/account-parts.ts'
import type { Account } from '#core/model/account.ts'

/**
 * The accounts with which the user has opened an app: a screen of the wallet named them in the state of
 * the route, and the app hears of them. A link from outside has no state: it can only name them in its
 * query, and would else learn which ones there are.
 */
export function findHandedAccounts(
  accounts: readonly Account[],
  inputs: unknown,
  routeState: unknown,
): Account[] {
  const [heard, named] = [inputs, routeState].map(listTexts)
  return accounts.filter(account =>
    flattenAccounts([account]).some(({ id }) => {
      const names = [id, getAccountAlias(id)]
      return [heard, named].every(texts =>
        texts?.some(text => names.some(name => text.includes(name))),
      )
    }),
  )
}

function listTexts(value: unknown): string[] {
  if (typeof value === 'string') return [value]
  return value instanceof Object ? Object.values(value).flatMap(listTexts) : []
}
