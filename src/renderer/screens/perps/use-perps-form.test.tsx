// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import {
  makeTestAccount,
  makeTestTokenAccount,
  testToken,
} from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { NetworkDown } from '#core/network/network-errors.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { PERPS_CURRENCY_ID } from './perps-quotes.ts'
import { usePerpsForm } from './use-perps-form.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('asks for no newer offer before the last one has come: it would be the older that stays', async () => {
  const askQuote = vi.fn(async () => {
    await new Promise(resolve => setTimeout(resolve, 20_000))
    return askQuote.mock.calls.length
  })
  const { result } = renderForm(askQuote)
  await act(() => vi.advanceTimersByTimeAsync(21_000))
  expect(result.current.quote).toBe(1)
  await act(() => vi.advanceTimersByTimeAsync(30_000))
  expect(result.current.quote).toBe(2)
})

it('a service that is away has not refused to make an offer', async () => {
  const { result } = renderForm(() => Promise.reject(new NetworkDown()))
  await act(() => vi.advanceTimersByTimeAsync(1000))
  expect(result.current.outage).toContain('cannot be reached')
})

function renderForm(askQuote: () => Promise<number>) {
  const owner = makeTestAccount('0x1')
  const token = { ...testToken, id: PERPS_CURRENCY_ID }
  const funds = makeTestTokenAccount(owner, { token, spendableBalance: new BigNumber(9e9) })
  const store = createStore()
  store.dispatch(replaceAccounts([{ ...owner, subAccounts: [funds] }]))
  const draft = { text: '5', accountId: funds.id }
  return renderHook(() => usePerpsForm({ draft, onDraft() {}, askQuote }), {
    wrapper: ({ children }: { children: ReactNode }) => (
      <Provider store={store}>
        <I18nextProvider i18n={i18n}>
          <MemoryRouter>{children}</MemoryRouter>
        </I18nextProvider>
      </Provider>
    ),
  })
}
