// @vitest-environment jsdom
import { cleanup, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { afterEach, expect, it } from 'vitest'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { setOverride } from '#core/feature-flags/feature-flags.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { getAccountUrl } from './account-paths.ts'
import {
  getAccountRouteSegments,
  matchAccountRoute,
  useAccountFromRouteParams,
  useIsAccountDetailPage,
} from './account-route.ts'
import { getPageViewId, getRouteVariant, isRestovaOrPerpsRoute } from './wallet-layout-routes.ts'

afterEach(cleanup)

it.each([
  ['/account/P/I', 'P', 'I'],
  ['/account/P/I/x', 'P', 'I/x'],
  ['/account/P/I/account/y', 'P', 'I'],
  ['/account/I', undefined, 'I'],
  ['/accounts', undefined, undefined],
])('%s names the account %s > %s', (path, parentSegment, accountSegment) => {
  const segments = getAccountRouteSegments(matchAccountRoute(path))
  expect(segments).toEqual({ parentSegment, accountSegment })
})

it('finds the account of a route, and which page shows it', () => {
  const account = makeTestAccount('0x1')
  const token = makeTestTokenAccount(account)
  const parent = { ...account, subAccounts: [token] }
  const store = createStore()
  store.dispatch(replaceAccounts([parent]))
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>{children}</Provider>
  )
  const find = (path: string) =>
    renderHook(() => useAccountFromRouteParams(matchAccountRoute(path)), { wrapper }).result.current
  const tokenPath = getAccountUrl(token.id, parent.id)
  expect(find(tokenPath)).toEqual({ account: token, parentAccount: parent, mainAccount: parent })
  expect(find(getAccountUrl(parent.id))).toMatchObject({ account: parent, mainAccount: parent })
  expect(find('/account/nonsense')).toEqual({})

  const isDetailPage = (path: string) =>
    renderHook(() => useIsAccountDetailPage(path), { wrapper }).result.current
  expect(isDetailPage(tokenPath)).toBe(true)
  expect(isDetailPage('/account/nonsense')).toBe(false)
  const value = { enabled: true, params: { excludedCurrencyIds: ['ethereum'] } }
  store.dispatch(setOverride({ key: 'accountDetail', value }))
  expect(isDetailPage(tokenPath)).toBe(false)
})

it.each([
  ['/restova/app', true],
  ['/restova/app/more', false],
  ['/perps/a/b', true],
  ['/perpsx', false],
])('%s fills the window: %s', (path, isFull) => {
  expect(isRestovaOrPerpsRoute(path)).toBe(isFull)
})

it.each([
  ['/paytab', 'card', 'card', 'page-view-paytab'],
  ['/', 'swap', 'swap', 'page-view-dashboard'],
  ['/asset/bitcoin', 'swap', undefined, 'page-view-asset/bitcoin'],
  ['/account/a', 'swap', undefined, 'page-view-account/a'],
  ['/assets', undefined, undefined, 'page-view-assets'],
])('beside %s stands: %s, in the older layout: %s', (path, newer, older, id) => {
  const inLayout = (isNewer: boolean) =>
    getRouteVariant(path, { shouldDisplayAggregatedAssets: isNewer, isAccountDetailPage: isNewer })
  expect([inLayout(true), inLayout(false), getPageViewId(path)]).toEqual([newer, older, id])
})
