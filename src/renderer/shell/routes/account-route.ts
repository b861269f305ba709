import { matchPath, useParams } from 'react-router'
import { getMainAccount, subAccountById } from '#core/accounts/account-parts.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import type { Account, AccountLike } from '#core/model/account.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAccountIdByAlias } from '#renderer/shell/store/accounts/use-account-id-by-alias.ts'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { findAccountByRouteId, lookupByRouteId } from './account-paths.ts'

/** A token account under its parent, or an account. */
const accountRoutes = ['/account/:parentId/:id/*', '/account/:id/*'] as const

type AccountRouteParams = {
  readonly parentId?: string
  readonly id?: string
  readonly '*'?: string
}

export function matchAccountRoute(path: string): AccountRouteParams {
  for (const route of accountRoutes) {
    const match = matchPath(route, path)
    if (match) return match.params
  }
  return {}
}

export function getAccountRouteSegments({ parentId, id, '*': rest }: AccountRouteParams) {
  // An id with a slash in it comes in two pieces. What follows "account/" is a page of the account.
  const isSplit = id && parentId && rest && !rest.includes('account/')
  return { parentSegment: parentId, accountSegment: isSplit ? `${id}/${rest}` : id }
}

export type RouteAccount =
  | { account: AccountLike; parentAccount: Account | undefined; mainAccount: Account }
  | { account?: undefined; parentAccount?: undefined; mainAccount?: undefined }

export function useAccountFromRoute(): RouteAccount {
  return useAccountFromRouteParams(useParams())
}

export function useAccountFromRouteParams(params: AccountRouteParams): RouteAccount {
  const { parentSegment, accountSegment } = getAccountRouteSegments(params)
  const parentId = useAccountIdByAlias(parentSegment)
  const accountId = useAccountIdByAlias(accountSegment)
  const parentAccount = useAppSelector(state => findAccount(state, parentId))
  const account = useAppSelector(state =>
    parentAccount && accountId
      ? lookupByRouteId(parentAccount, accountId, subAccountById)
      : findAccount(state, accountId),
  )
  if (!account) return {}
  return { account, parentAccount, mainAccount: getMainAccount(account, parentAccount) }
}

/** Whether the path leads to the newer page of an account. */
export function useIsAccountDetailPage(path: string): boolean {
  const { enabled, params } = useFeature('accountDetail')
  const { mainAccount } = useAccountFromRouteParams(matchAccountRoute(path))
  if (!mainAccount || !enabled) return false
  return !params?.excludedCurrencyIds?.includes(mainAccount.currency.id)
}

function findAccount(state: RendererState, id: string | undefined): Account | undefined {
  return id === undefined ? undefined : findAccountByRouteId(accountsSelector(state), id)
}
