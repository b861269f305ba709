// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { walletSyncUpdate } from '#core/wallet-state/synced-data.ts'
import { ThemeProvider } from '#design/norva/foundations/theme-provider.tsx'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { WalletSyncUserStateContext } from '#packages/wallet-sync/platform-wallet-sync/wallet-sync-user-state.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { setWalletSyncFlow } from '#renderer/shell/store/wallet-sync-actions.ts'
import { AnalyticsPage } from '../flows/wallet-sync-analytics.ts'
import { walletSyncUISelector } from '../flows/wallet-sync-ui.slice.ts'
import { ActivationLoadingStep } from './activation-loading-step.tsx'
import { WalletSyncActivationFlow } from './wallet-sync-activation-flow.tsx'

supplyFakeHost()
beforeEach(() => vi.useFakeTimers({ shouldAdvanceTime: true }))
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

test('who has paired sees that it worked, also when the first sync needs another try', async () => {
  const store = createStore()
  const getStep = () => walletSyncUISelector(store.getState()).step
  const wait = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds))
  const draw = (walletSyncError: Error | null) => (
    <I18nextProvider i18n={i18n}>
      <Provider store={store}>
        <ThemeProvider colorScheme="light">
          <WalletSyncUserStateContext
            value={{ visualPending: false, walletSyncError, onUserRefresh() {} }}
          >
            {walletSyncUISelector(store.getState()).flow === 'Synchronize' ? (
              <ActivationLoadingStep />
            ) : (
              <WalletSyncActivationFlow sourcePage={AnalyticsPage.Accounts} />
            )}
          </WalletSyncUserStateContext>
        </ThemeProvider>
      </Provider>
    </I18nextProvider>
  )
  const paired = { flow: 'Synchronize', step: 'SynchronizeLoading', nextStep: 'Synchronized' }
  store.dispatch(setWalletSyncFlow(paired))
  const { rerender } = render(draw(new Error('offline')))
  await wait(2000)
  expect(getStep()).toBe('SynchronizeLoading')
  await wait(600)

  rerender(draw(null))
  fireEvent.click(screen.getByText('Try again'))
  await wait(2600)
  expect(screen.getByText('Your wallet is in sync')).toBeTruthy()

  // Whoever lets another phone in has the data already.
  store.dispatch(walletSyncUpdate({ data: {}, version: 1 }))
  store.dispatch(setWalletSyncFlow(paired))
  rerender(draw(new Error('offline')))
  await wait(2600)
  expect(getStep()).toBe('Synchronized')
})
