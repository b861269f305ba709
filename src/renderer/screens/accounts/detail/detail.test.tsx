// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { act, cleanup, render, renderHook, screen } from '@testing-library/react'
import { type ReactNode, useEffect } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { HashRouter, Route, Routes, useLocation } from 'react-router'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import {
  makeTestAccount,
  makeTestOperation,
  makeTestTokenAccount,
} from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { importRates } from '#core/countervalues/countervalues.ts'
import { countervaluePairId } from '#core/countervalues/rates.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { getEnvDefault, setEnv } from '#core/env/env.ts'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { getAccountUrl } from '#renderer/shell/routes/account-paths.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { setSelectedTimeRange } from '#renderer/shell/store/settings/settings.slice.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { CurrencyStatusBanners } from '../banners/currency-status-banners.tsx'
import { AccountDetailPage } from './account-detail-page.tsx'
import { useAccountBalance } from './hero/use-account-balance.ts'
import { useAccountHero } from './hero/use-account-hero.ts'
import { useDeferredAccountRemoval } from './use-deferred-account-removal.ts'

vi.mock('#renderer/shell/sync/use-sync-status.ts', () => ({
  useSyncStatus: () => ({ stablePending: false }),
}))
// It loads the screens of a family, and would still do so when the tests are over.
vi.mock('./account-family-section.tsx', () => ({ AccountFamilySection: () => null }))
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

it.each([
  ['2099-02-01', /stops supporting Ethereum on February 1, 2099/],
  ['2020-02-01', /ended its support for Ethereum on February 1, 2020/],
])('says that the wallet gives a currency up, or has done so: %s', async (date, text) => {
  setEnv('CONFIG_OVERRIDES', {
    config_currency_ethereum: {
      status: { type: 'will_be_deprecated', deprecated_date: date },
    },
  })
  window.history.replaceState(null, '', `#${getAccountUrl(ether.id)}`)
  await act(async () => render(<AccountDetailPage />, { wrapper: Surroundings }))
  expect(screen.getByText(text)).toBeTruthy()
  setEnv('CONFIG_OVERRIDES', getEnvDefault('CONFIG_OVERRIDES'))
})

it('does not say that the wallet gives up a network that ends itself', () => {
  const status = { type: 'will_be_deprecated', deprecated_date: '2020-02-01' }
  setEnv('CONFIG_OVERRIDES', { config_currency_icon: { status } })
  const currency = getCryptoCurrencyById('icon')
  render(<CurrencyStatusBanners currency={currency} />, { wrapper: Surroundings })
  expect(screen.getByText(/ICON network was to end on February 1, 2020/)).toBeTruthy()
  setEnv('CONFIG_OVERRIDES', getEnvDefault('CONFIG_OVERRIDES'))
})

it('counts what came in today as no gain of the day', () => {
  const to = counterValueCurrencySelector(store.getState())
  const price = { latest: { price: 100, time: Date.now() }, history: undefined }
  store.dispatch(setSelectedTimeRange('day'))
  store.dispatch(importRates({ [countervaluePairId({ from: ether.currency, to })]: price }))
  const payment = (id: string, daysAgo: number) =>
    makeTestOperation(id, {
      type: 'IN',
      value: new BigNumber(1e18),
      date: new Date(Date.now() - daysAgo * 24 * 3_600_000),
    })
  const operations = [payment('now', 0.1), payment('before', 9)]
  const account = { ...ether, balance: new BigNumber(2e18), operations, operationsCount: 2 }
  window.history.replaceState(null, '', `#${getAccountUrl(ether.id)}`)
  const { result } = renderHook(() => useAccountBalance(account), { wrapper: Surroundings })
  expect(result.current.points.at(-1)?.value).toBe(20_000)
  expect(result.current.change).toEqual({ value: 0, percentage: 0 })
})
