// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { act, cleanup, fireEvent, render, renderHook, screen } from '@testing-library/react'
import type { ReactNode } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, it, vi } from 'vitest'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { setAnalyticsClient, setAnalyticsEnabledGetter } from '#core/analytics/analytics-hub.ts'
import { receiveRates } from '#core/countervalues/countervalues.ts'
import { setOverride } from '#core/feature-flags/feature-flags.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { listHeldCurrencies } from './account-row-currencies-cell.tsx'
import { EditAccountNameDialog } from './edit-account-name-dialog.tsx'
import { useCryptoAddressesPage } from './use-crypto-addresses-page.ts'

afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const account = makeTestAccount('0xabc')
const token = { ...makeTestTokenAccount(account), balance: new BigNumber(1) }
const holder = { ...account, subAccounts: [token] }

const wrapWith =
  (store: AppStore) =>
  ({ children }: { children: ReactNode }) => (
    <Provider store={store}>
      <I18nextProvider i18n={i18n}>
        <MemoryRouter>{children}</MemoryRouter>
      </I18nextProvider>
    </Provider>
  )

it.each([
  ['only tokens', holder, [], ['TEST']],
  ['coins and tokens', { ...holder, balance: new BigNumber(1) }, [], ['ETH', 'TEST']],
  ['only hidden tokens', holder, [token.token.id], ['ETH']],
  ['a token account', token, [], ['TEST']],
])('%s', (_, row, hiddenIds, tickers) => {
  expect(listHeldCurrencies(row, hiddenIds).map(({ ticker }) => ticker)).toEqual(tickers)
})

it('puts the account with a large token above the one with more coins', () => {
  const store = createStore()
  const coins = makeTestAccount('0xcoins', { balance: new BigNumber(1e18) })
  const time = Date.now()
  store.dispatch(replaceAccounts([coins, holder]))
  store.dispatch(
    receiveRates({
      'USD ethereum': { latest: { price: 3000, time } },
      [`USD ${token.token.id}`]: { latest: { price: 1e30, time } },
    }),
  )
  const { result } = renderHook(useCryptoAddressesPage, { wrapper: wrapWith(store) })
  expect(result.current.rows.map(({ id }) => id)).toEqual([holder.id, coins.id])
})

it('finds an account by its tokens, and each token by itself where assets are apart', () => {
  const store = createStore()
  store.dispatch(replaceAccounts([holder]))
  const { result } = renderHook(useCryptoAddressesPage, { wrapper: wrapWith(store) })
  const search = (text: string) => {
    act(() => result.current.setSearchValue(text))
    return result.current.rows.map(({ id }) => id)
  }
  expect(search('test token')).toEqual([account.id])
  expect(search('nobody')).toEqual([])
  expect(result.current.emptyTableMessage).toContain('search')
  expect(search('  ')).toEqual([])
  expect(result.current.emptyTableMessage).toContain('no accounts yet')

  const value = { enabled: true, params: { aggregatedAssets: false } }
  act(() => void store.dispatch(setOverride({ key: 'zvwWallet40', value })))
  expect(search('test token')).toEqual([token.id])
  expect(search('0xabc')).toEqual([account.id, token.id])
})

it('reports a search for coins and tokens, and nothing of one for names or addresses', () => {
  const sent = vi.fn()
  setAnalyticsClient({ track: (_event, { query }) => sent(query), log: () => {} })
  setAnalyticsEnabledGetter(() => true)
  const store = createStore()
  store.dispatch(replaceAccounts([holder]))
  const { result } = renderHook(useCryptoAddressesPage, { wrapper: wrapWith(store) })
  const searches = ['ether', 'test token', '0xabc', 'Savings of Ada']
  for (const text of searches) act(() => result.current.setSearchValue(text))
  return vi.waitFor(() => expect(sent.mock.calls.flat()).toEqual(['ether', 'test token', '', '']))
})

it('takes a new name, and no press from the time in which it opened', async () => {
  vi.useFakeTimers()
  const onConfirm = vi.fn()
  const onOpenChange = vi.fn()
  render(
    <I18nextProvider i18n={i18n}>
      <EditAccountNameDialog
        open
        initialValue="Savings "
        suggestions={['Test token']}
        isSyncing={false}
        onConfirm={onConfirm}
        onOpenChange={onOpenChange}
      />
    </I18nextProvider>,
  )
  const save = screen.getByRole<HTMLButtonElement>('button', { name: 'Save' })
  expect(save.disabled).toBe(true)

  const pressOutsideAfter = async (milliseconds: number) => {
    act(() => vi.advanceTimersByTime(milliseconds))
    fireEvent.pointerDown(document.body)
    await act(async () => fireEvent.click(document.body))
    return onOpenChange.mock.calls
  }
  expect(await pressOutsideAfter(100)).toEqual([])
  expect(await pressOutsideAfter(300)).toEqual([[false]])

  fireEvent.click(screen.getByText('Test token'))
  fireEvent.click(save)
  expect(onConfirm).toHaveBeenCalledExactlyOnceWith('Test token')
})
