// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, renderHook, screen } from '@testing-library/react'
import type { ReactNode } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { listCryptoCurrencies } from '#core/currencies/crypto-currencies.ts'
import { setOverride } from '#core/feature-flags/feature-flags.ts'
import { supplyHost } from '#design/host/host.ts'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { getAssetsPath } from '#renderer/screens/asset/lists/assets-path.ts'
import { usePercentageTrend } from '#renderer/screens/balance/price/percentage-trend.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { useAssetsPage } from '../all-assets/use-assets-page.ts'
import { useAssetAllocationList } from './allocation/use-asset-allocation-list.ts'
import { CleanCacheBanner } from './clean-cache-banner.tsx'
import { PortfolioBalanceHeader } from './header/portfolio-balance-header.tsx'
import { useServicesEntryPoints } from './services/use-services-entry-points.ts'

const { screens, softReset } = vi.hoisted(() => ({
  screens: new Set<string>(),
  softReset: vi.fn(),
}))
vi.mock('#renderer/shell/routes/route-table.ts', () => ({
  hasScreen: (path: string) => screens.has(path),
}))
vi.mock('#renderer/shell/persistence/resets.ts', () => ({ useSoftReset: () => softReset }))

let store: AppStore
beforeEach(() => {
  store = createStore()
})
afterEach(() => {
  cleanup()
  screens.clear()
})

const wrapAt =
  (path: string) =>
  ({ children }: { children: ReactNode }) => (
    <Provider store={store}>
      <I18nextProvider i18n={i18n}>
        <MemoryRouter initialEntries={[path]}>{children}</MemoryRouter>
      </I18nextProvider>
    </Provider>
  )
const wrapper = wrapAt('/')

it.each([
  [0.01234, '+1.23%', 'positive'],
  [-0.01, '-1.00%', 'negative'],
  [-0.00001, '0.00%', 'neutral'],
  [null, '0.00%', 'neutral'],
])('a change of %s reads %s', (percentage, text, variant) => {
  const { result } = renderHook(() => usePercentageTrend({ percentage }), { wrapper })
  expect(result.current).toEqual({ percentageText: text, variant })
  act(() => void store.dispatch(updateSettings({ discreetMode: true })))
  expect(result.current.percentageText).toBe('***')
})

it('asks for a device first, also when there are accounts, but only where one can be set up', () => {
  const { rerender } = render(<PortfolioBalanceHeader />, { wrapper })
  expect(screen.getByRole('button', { name: 'Add account' })).toBeTruthy()

  screens.add('/onboarding/select-device')
  act(() => void store.dispatch(replaceAccounts([makeTestAccount('0x1')])))
  rerender(<PortfolioBalanceHeader />)
  expect(screen.getByRole('button', { name: 'Set up your device' })).toBeTruthy()

  act(() => {
    store.dispatch(replaceAccounts([]))
    store.dispatch(updateSettings({ hasCompletedOnboarding: true }))
  })
  expect(screen.getByRole('button', { name: 'Add account' })).toBeTruthy()
})

it.each([
  [8, 8, false],
  [9, 6, true],
])('of %i assets it lists %i at first', (count, shown, canExpand) => {
  const accounts = listCryptoCurrencies()
    .slice(0, count)
    .map(currency => makeTestAccount('0x1', { currency, balance: new BigNumber(1) }))
  store.dispatch(replaceAccounts(accounts))
  const { result } = renderHook(useAssetAllocationList, { wrapper })
  expect(result.current.items).toHaveLength(shown)
  expect(Boolean(result.current.toggle)).toBe(canExpand)
  act(() => result.current.toggle?.())
  expect(result.current.items).toHaveLength(count)
})

it('offers each known service once, if it is available', () => {
  const { result } = renderHook(useServicesEntryPoints, { wrapper })
  expect(result.current).toEqual({ isEnabled: false, services: [] })
  const services = ['perps', 'perps', 'swap', 'toString', 'borrow']
  act(() => {
    store.dispatch(
      setOverride({ key: 'entryPointsServices', value: { enabled: true, params: { services } } }),
    )
    store.dispatch(setOverride({ key: 'kfbPerpsKovaApp', value: { enabled: true } }))
  })
  expect(result.current).toEqual({ isEnabled: true, services: ['perps'] })
})

it('still asks to clean the cache after that has failed', async () => {
  supplyHost({ useDismissedBanners: () => [] })
  store.dispatch(updateSettings({ showClearCacheBanner: true }))
  softReset.mockImplementationOnce(async () => {
    // The page that comes after the reset must not find the banner again.
    expect(store.getState().settings.showClearCacheBanner).toBe(false)
    throw new Error('the disk is full')
  })
  render(
    <StyleProvider selectedPalette="light">
      <CleanCacheBanner />
    </StyleProvider>,
    { wrapper },
  )
  await act(async () => void fireEvent.click(screen.getByRole('button')))
  expect(softReset).toHaveBeenCalledOnce()
  expect(store.getState().settings.showClearCacheBanner).toBe(true)
  expect(screen.getByRole('button')).toBeTruthy()
})

it('lists what the user holds while the services are silent', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  store.dispatch(replaceAccounts([makeTestAccount('0x1', { balance: new BigNumber(1) })]))
  const { result } = renderHook(useAssetsPage, { wrapper: wrapAt(getAssetsPath('cryptos')) })
  expect(result.current.isLoading).toBe(true)
  await act(() => vi.advanceTimersByTimeAsync(1000))
  expect(result.current.isLoading).toBe(false)
  expect(result.current.rows).toHaveLength(1)
  vi.unstubAllGlobals()
  vi.useRealTimers()
})
