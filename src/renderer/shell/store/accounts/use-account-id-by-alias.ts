import { safeParseAccountId } from '#core/accounts/account-id.ts'
import type { RendererState } from '../renderer-state.ts'
import { useAppSelector } from '../use-store.ts'

/** The account that a route means. Older links carry the id itself. */
export function useAccountIdByAlias(alias: string | undefined): string | undefined {
  const id = useAppSelector(state => (alias ? findAccountIdByAlias(state, alias) : undefined))
  return id ?? (alias ? safeParseAccountId(alias) : undefined)
}

/** Aliases come from outside: "constructor" is none. */
export function findAccountIdByAlias(
  { accountAliases: { accountIdByAlias } }: RendererState,
  alias: string,
): string | undefined {
  return Object.hasOwn(accountIdByAlias, alias) ? accountIdByAlias[alias] : undefined
}
