// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import type { ReactNode } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { getModalData, isModalOpened } from '#renderer/shell/store/modals.slice.ts'
import { setIsOnboardingReceiveFlow } from '#renderer/shell/store/onboarding.slice.ts'
import { setWalletSyncDrawerVisibility } from '#renderer/shell/store/wallet-sync-actions.ts'
import { SecureCryptoStep } from './secure-crypto-step.tsx'
import { nameForAnalytics } from './software-check/genuine-check-error-drawer.tsx'
import { WalletSyncStep } from './wallet-sync-step.tsx'

supplyFakeHost()

let store: ReturnType<typeof createStore>
beforeEach(() => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  store = createStore()
  const layers = document.createElement('div')
  layers.id = 'modals'
  document.body.append(layers)
})
afterEach(() => {
  cleanup()
  document.body.replaceChildren()
  vi.useRealTimers()
})

const draw = (children: ReactNode) => (
  <I18nextProvider i18n={i18n}>
    <Provider store={store}>
      <StyleProvider selectedPalette="light">{children}</StyleProvider>
    </Provider>
  </I18nextProvider>
)
const wait = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds))

test('goes on by itself once the accounts are in sync and the drawer is closed', async () => {
  const handleContinue = vi.fn()
  const step = { deviceName: 'Tavro', seedConfiguration: undefined, handleContinue }
  const { rerender } = render(draw(<WalletSyncStep {...step} isTalisoSyncActive={false} />))
  act(() => store.dispatch(setWalletSyncDrawerVisibility(true)))
  rerender(draw(<WalletSyncStep {...step} isTalisoSyncActive />))
  await wait(5000)
  expect(handleContinue).not.toHaveBeenCalled()
  act(() => store.dispatch(setWalletSyncDrawerVisibility(false)))
  await wait(2000)
  expect(handleContinue).toHaveBeenCalledOnce()
})

test('skips the sync only after a second question', async () => {
  const handleContinue = vi.fn()
  const step = { deviceName: 'Tavro', seedConfiguration: undefined, handleContinue }
  render(draw(<WalletSyncStep {...step} isTalisoSyncActive={false} />))
  fireEvent.click(screen.getByText('Maybe later'))
  expect(handleContinue).not.toHaveBeenCalled()
  fireEvent.click(await screen.findByText('Yes, skip'))
  expect(handleContinue).toHaveBeenCalledOnce()
  expect(store.getState().onboarding.isSkipDrawerOpen).toBe(false)
})

test('ends when something was received, and stays when the user gave up', () => {
  const handleComplete = vi.fn()
  render(draw(<SecureCryptoStep seedConfiguration={undefined} handleComplete={handleComplete} />))
  const report = (isFlow: boolean, isSuccess: boolean) =>
    act(() => store.dispatch(setIsOnboardingReceiveFlow({ isFlow, isSuccess })))
  fireEvent.click(screen.getByText('Receive crypto'))
  expect(store.getState().onboarding.isOnboardingReceiveFlow).toBe(true)
  report(false, false)
  expect(handleComplete).not.toHaveBeenCalled()
  report(true, false)
  report(false, true)
  expect(handleComplete).toHaveBeenCalledOnce()
  expect(store.getState().onboarding.isOnboardingReceiveSuccess).toBe(false)
})

test('leads back to an account that was added without a look at its address', () => {
  const earlier = makeTestAccount('0x1')
  store.dispatch(replaceAccounts([earlier]))
  render(draw(<SecureCryptoStep seedConfiguration={undefined} handleComplete={() => {}} />))
  fireEvent.click(screen.getByText('Receive crypto'))
  expect(isModalOpened(store.getState(), 'MODAL_RECEIVE')).toBe(false)

  const added = makeTestAccount('0x2')
  act(() => void store.dispatch(replaceAccounts([earlier, added])))
  fireEvent.click(screen.getByText('Receive crypto'))
  expect(getModalData(store.getState(), 'MODAL_RECEIVE')).toEqual({ account: added })
})

test.each([
  [{ name: 'Other', message: 'not found entity' }, "couldn't check if the device was genuine"],
  [{ name: 'FirmwareNotRecognized' }, "couldn't check if the device was genuine"],
  [{ _tag: 'DeviceLocked' }, 'DeviceLocked'],
])('names the failed check %j', (error, name) => {
  expect(nameForAnalytics(error)).toBe(`Error: ${name}`)
})
