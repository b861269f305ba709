// @vitest-environment jsdom
import { act, render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { expect, it, vi } from 'vitest'
import { makeTestAccount, makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { sendRecorded } from '#core/bridges/sending.ts'
import { appLogger } from '#core/log/app-logger.ts'
import type { FamilyBridge } from '#core/model/account-bridge.ts'
import { NetworkDown } from '#core/network/network-errors.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { ToastProvider } from '#renderer/shell/notices/toasts/toast-provider.tsx'
import { Toaster } from '#renderer/shell/notices/toasts/toaster.tsx'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { type SendSigningActions, useSendSigningState } from './use-send-signing-state.ts'

let dialog: SendSigningActions
function Dialog() {
  dialog = useSendSigningState().actions
  return null
}

const store = createStore()
const draw = (isOpen: boolean) => (
  <Provider store={store}>
    <I18nextProvider i18n={i18n}>
      <ToastProvider>
        {isOpen && <Dialog />}
        <Toaster />
      </ToastProvider>
    </I18nextProvider>
  </Provider>
)

it('tells of a payment that fails when its dialog is gone', () => {
  vi.spyOn(appLogger, 'critical').mockReturnValue()
  const { rerender } = render(draw(true))
  act(() => dialog.onTransactionError(new Error('shown in the dialog')))
  expect(screen.getByRole('status').textContent).toBe('')

  rerender(draw(false))
  act(() => dialog.onTransactionError(new Error('Missing inputs')))
  expect(screen.getByRole('status').textContent).toContain('The network refused')
  act(() => screen.getByRole('button').click())
  act(() => dialog.onTransactionError(new NetworkDown()))
  expect(screen.getByRole('status').textContent).toContain('We do not know')
})

it('keeps the notice of a payment that is refused when its dialog is gone', async () => {
  vi.spyOn(appLogger, 'critical').mockReturnValue()
  const account = makeTestAccount('0x1')
  store.dispatch(replaceAccounts([account]))
  const bridge = {
    nameSent: async ({ signedOperation }) => signedOperation.operation,
    findSent: async () => undefined,
    broadcast: () => Promise.reject(new Error('Missing inputs')),
  } as Partial<FamilyBridge> as FamilyBridge
  const operation = makeTestOperation(account.id, { hash: 'refused' })
  const request = { account, signedOperation: { operation, signature: '' } }
  const error = await sendRecorded(bridge, request).catch(thrown => thrown)
  render(draw(true)).rerender(draw(false))
  act(() => dialog.onTransactionError(error))
  expect(accountsSelector(store.getState())).toMatchObject([
    { paymentNotices: [{ hash: 'refused', reason: 'refused' }] },
  ])
})
