import { safeParseAccountId } from '#core/accounts/account-id.ts'
import { useAppSelector } from '../use-store.ts'

/** The account that a route means. Older links carry the id itself. */
export function useAccountIdByAlias(alias: string | undefined): string | undefined {
  const id = useAppSelector(({ accountAliases }) =>
    alias ? accountAliases.accountIdByAlias[alias] : undefined,
  )
  return id ?? (alias ? safeParseAccountId(alias) : undefined)
}
