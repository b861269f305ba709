// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, renderHook, screen } from '@testing-library/react'
import type { ReactNode } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { afterEach, expect, it, vi } from 'vitest'
import {
  makeTestAccount,
  makeTestOperation,
  makeTestTokenAccount,
} from '#core/accounts/account-fixtures.ts'
import { fromAccountRaw, toAccountRaw } from '#core/accounts/account-raw.ts'
import { addPaymentNotices } from '#core/accounts/payment-notices.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { setAccountName } from '#core/wallet-state/account-names.ts'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { startFakeMainProcess } from '#tests/fake-main-process.ts'
import { ToastProvider, type ToastsContextValue, useToasts } from './toasts/toast-provider.tsx'
import { Toaster } from './toasts/toaster.tsx'
import { UpdaterBanner } from './updater/updater-banner.tsx'
import { UpdaterProvider } from './updater/updater-provider.tsx'
import { useBalanceChangeWatcher } from './use-balance-change-watcher.ts'

afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

type Props = { store?: AppStore; children: ReactNode }

function Surroundings({ store = createStore(), children }: Props) {
  return (
    <Provider store={store}>
      <I18nextProvider i18n={i18n}>
        <StyleProvider selectedPalette="light">{children}</StyleProvider>
      </I18nextProvider>
    </Provider>
  )
}

let latest: ToastsContextValue

function ToastReader() {
  latest = useToasts()
  return null
}

const renderToasts = (store: AppStore) =>
  render(
    <Surroundings store={store}>
      <ToastProvider>
        <ToastReader />
        <Toaster />
      </ToastProvider>
    </Surroundings>,
  )

it('shows several toasts as one, which goes by itself or opens them', async () => {
  vi.useFakeTimers()
  const store = createStore()
  renderToasts(store)
  const push = (...ids: string[]) =>
    act(() => ids.forEach(id => void latest.pushToast({ id, title: `Toast ${id}`, icon: 'info' })))
  const wait = (milliseconds: number) => act(() => void vi.advanceTimersByTime(milliseconds))

  push('a')
  wait(60_000)
  expect(screen.getByText('Toast a')).toBeTruthy()
  push('b', 'c')
  expect(screen.getByText('You have 3 new messages')).toBeTruthy()
  wait(9_999)
  expect(latest.toasts).toHaveLength(3)
  wait(1)
  expect(latest.toasts).toEqual([])

  push('d', 'e')
  fireEvent.click(screen.getByText('See what is new'))
  expect(latest.toasts).toEqual([])
  expect(store.getState().UI.informationCenter).toEqual({ isOpen: true, tabId: 'announcement' })
})

it('tells of a payment that came to nothing until its user has read it, also after a restart', async () => {
  const account = makeTestAccount('0x1')
  const token = makeTestTokenAccount(account)
  const part = makeTestOperation(token.id, { value: new BigNumber(100e6) })
  const payment = makeTestOperation(account.id, { type: 'FEES', subOperations: [part] })
  const told = addPaymentNotices({ ...account, subAccounts: [token] }, [payment])
  const stored = JSON.stringify(await toAccountRaw({ ...told, subAccounts: [] }))
  const store = createStore()
  store.dispatch(replaceAccounts([await fromAccountRaw(JSON.parse(stored))]))
  store.dispatch(setAccountName(account.id, 'Rent'))
  renderToasts(store)
  const getShown = () => screen.getByRole('status').textContent
  act(() => latest.pushToast({ id: 'saved', title: 'Saved', icon: 'success' }))
  expect(getShown()).toBe('Saved')
  act(() => latest.dismissToast('saved'))
  expect(getShown()).toBe(
    'Your transaction of 100\u00a0TEST does not seem to have gone throughLook at Rent in the explorer before you pay again.',
  )
  fireEvent.click(screen.getByLabelText('Close'))
  expect(await toAccountRaw(accountsSelector(store.getState())[0] as Account)).not.toHaveProperty(
    'paymentNotices',
  )
})

it('no longer doubts a payment once the network has taken it', () => {
  const account = makeTestAccount('0x1')
  const payment = makeTestOperation(account.id)
  const sending = { since: 0, signature: '' }
  const store = createStore()
  const setPending = (pending: Operation) =>
    store.dispatch(replaceAccounts([{ ...account, pendingOperations: [pending] }]))
  setPending({ ...payment, sending })
  renderToasts(store)
  const { hash: unanswered } = payment
  act(() => latest.pushToast({ id: 'a', title: 'Maybe sent', icon: 'warning', unanswered }))
  act(() => latest.pushToast({ id: 'b', title: 'Saved', icon: 'success' }))
  expect(screen.getByRole('status').textContent).toBe('Maybe sent')
  act(() => void setPending(payment))
  expect(screen.getByRole('status').textContent).toBe('Saved')
})

it('follows an update from its download to its installation', async () => {
  const install = vi.fn()
  const { send } = startFakeMainProcess({ 'updater:quit-and-install': install })
  render(
    <Surroundings>
      <UpdaterProvider>
        <UpdaterBanner />
      </UpdaterProvider>
    </Surroundings>,
  )
  act(() => send('updater', { status: 'update-available', payload: { version: '5.0.0' } }))
  act(() => send('updater', { status: 'download-progress', payload: { percent: 42.6 } }))
  expect(screen.getByText('Downloading version 5.0.0: 43%')).toBeTruthy()
  act(() => send('updater', { status: 'check-success' }))
  await act(async () => fireEvent.click(screen.getByText('Restart and install')))
  expect(install).toHaveBeenCalledOnce()
  act(() => send('updater', { status: 'update-available' }))
  expect(screen.queryByText(/5.0.0|version/i)).toBeNull()
})

it('tells when an account becomes empty or is so no longer', () => {
  vi.useFakeTimers()
  const onChange = vi.fn()
  const onUpdate = vi.fn()
  const holding = (balance: number, address = '0x1') =>
    makeTestAccount(address, { balance: new BigNumber(balance) })
  const { rerender } = renderHook(
    accounts => useBalanceChangeWatcher(accounts, onChange, onUpdate),
    { initialProps: [holding(0)] },
  )
  const changesAfter = (...accounts: ReturnType<typeof holding>[]) => {
    rerender(accounts)
    vi.advanceTimersByTime(3000)
    return onChange.mock.calls.length
  }
  vi.advanceTimersByTime(3000)
  expect(onChange).not.toHaveBeenCalled()
  expect(changesAfter(holding(5))).toBe(1)
  expect(changesAfter(holding(7))).toBe(1)
  expect(changesAfter(holding(7), holding(0, '0x2'))).toBe(1)
  expect(changesAfter(holding(0, '0x2'))).toBe(2)
  expect(onUpdate).toHaveBeenCalledTimes(5)
})
