import { getAccountAlias } from '#core/accounts/account-alias.ts'
import { parseAccountId } from '#core/accounts/account-id.ts'

/** Throws when an id is none. */
export function getAccountUrl(accountId: string, parentId?: string): string {
  const ids = parentId ? [parentId, accountId] : [accountId]
  return `/account/${ids.map(id => getAccountAlias(parseAccountId(id))).join('/')}`
}

export function findAccountByRouteId<Item extends { id: string }>(
  items: readonly Item[],
  routeId: string,
): Item | undefined {
  return lookupByRouteId(items, routeId, (items, id) => items.find(item => item.id === id))
}

export function findByRouteKey<Item extends { key: string }>(
  items: readonly Item[],
  routeId: string,
): Item | undefined {
  return lookupByRouteId(items, routeId, (items, key) => items.find(item => item.key === key))
}

/** Tries every form in which a route may carry the id. */
export function lookupByRouteId<List, Found>(
  list: List,
  routeId: string,
  lookup: (list: List, id: string) => Found | undefined,
): Found | undefined {
  for (const id of listWaysOfWriting(routeId)) {
    const found = lookup(list, id)
    if (found) return found
  }
}

/** The router decodes what ids carry encoded: the token part, and slashes. */
function listWaysOfWriting(id: string): Set<string> {
  const [parentId, token] = id.split('+')
  const encodedToken =
    token && encodeURIComponent(token).replaceAll('-', '~!dash!~').replaceAll('_', '~!underscore!~')
  return new Set([
    id,
    ...(token === undefined ? [] : [`${parentId}+${encodedToken}`]),
    id.replaceAll('/', '%2F'),
  ])
}
