// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react'
import { type ReactNode, useEffect } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { HashRouter, Route, Routes, useLocation } from 'react-router'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { supplyFakeHost } from '#design/host/fake-host.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { getAccountUrl } from '#renderer/shell/routes/account-paths.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { useAccountHero } from './hero/use-account-hero.ts'
import { useDeferredAccountRemoval } from './use-deferred-account-removal.ts'

vi.mock('#renderer/shell/sync/use-sync-status.ts', () => ({
  useSyncStatus: () => ({ stablePending: false }),
}))
supplyFakeHost()

const ether = makeTestAccount('0x1', { spendableBalance: new BigNumber(1) })
const token = makeTestTokenAccount(ether)

let store: AppStore
/** The paths that the user was on, each with the number of accounts at that time. */
let visits: [string, number][]

beforeEach(() => {
  store = createStore()
  store.dispatch(replaceAccounts([ether]))
  visits = []
})
afterEach(cleanup)

function Visit() {
  const { pathname } = useLocation()
  useEffect(() => void visits.push([pathname, store.getState().accounts.length]), [pathname])
  return null
}

const Surroundings = ({ children }: { children: ReactNode }) => (
  <Provider store={store}>
    <I18nextProvider i18n={i18n}>
      <HashRouter>
        <Visit />
        <Routes>
          <Route path="/account/:id" element={children} />
          <Route path="*" element={null} />
        </Routes>
      </HashRouter>
    </I18nextProvider>
  </Provider>
)

it('removes an account only when its page is gone, also without a page to go back to', async () => {
  const path = getAccountUrl(ether.id)
  window.history.replaceState(null, '', `#${path}`)
  const { result } = renderHook(useDeferredAccountRemoval, { wrapper: Surroundings })
  await act(async () => result.current.removeAccount(ether))
  expect(visits).toEqual([
    [path, 1],
    ['/', 0],
  ])
})

it('asks which asset is meant only when there are several', () => {
  window.history.replaceState(null, '', `#${getAccountUrl(ether.id)}`)
  const rich = { ...token, spendableBalance: new BigNumber(1) }
  const openedWith = (subAccounts: (typeof token)[]) => {
    const account = { ...ether, operationsCount: 1, subAccounts }
    const { result } = renderHook(() => useAccountHero(account), { wrapper: Surroundings })
    act(() => result.current.runAction('send'))
    return [result.current.picker.rows.length, store.getState().modals.MODAL_SEND?.isOpened]
  }
  expect(openedWith([rich])).toEqual([2, undefined])
  expect(openedWith([token])).toEqual([0, true])
})

it('offers nothing that takes from an empty account', () => {
  window.history.replaceState(null, '', `#${getAccountUrl(ether.id)}`)
  const { result } = renderHook(() => useAccountHero(ether), { wrapper: Surroundings })
  expect(result.current.actions).toEqual([{ id: 'receive', state: 'active' }])
})
