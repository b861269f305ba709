// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { afterEach, expect, it, vi } from 'vitest'
import { createMemberCredentials } from '#packages/wallet-sync/key-ring-sdk/store/member-credentials.ts'
import {
  setMemberCredentials,
  setTrustchain,
} from '#packages/wallet-sync/key-ring-sdk/store/trustchain.slice.ts'
import { getWalletSync } from '#renderer/screens/wallet-sync/service/wallet-sync-service.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { ToastProvider, useToasts } from '#renderer/shell/notices/toasts/toast-provider.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { startFakeMainProcess } from '#tests/fake-main-process.ts'
import { useSyncedChanges } from './use-synced-changes.ts'
import { useWalletSyncStatus } from './use-wallet-sync-status.ts'

afterEach(cleanup)

it('a silent service locks nobody out, and is told apart from a sync that is off', async () => {
  vi.useFakeTimers()
  startFakeMainProcess({})
  const store = createStore()
  store.dispatch(setMemberCredentials(createMemberCredentials()))
  const applicationPath = "m/0'/16'/0'"
  store.dispatch(setTrustchain({ rootId: 'aa', walletSyncEncryptionKey: 'bb', applicationPath }))
  let answer = () => {}
  vi.spyOn(getWalletSync(store).trustchainSdk, 'withAuth').mockImplementation(
    () => new Promise<never>(resolve => (answer = resolve as () => void)),
  )

  const { result } = renderHook(
    () => {
      const status = useWalletSyncStatus()
      return { status, ...useSyncedChanges(status, false), ...useToasts() }
    },
    {
      wrapper: ({ children }: { children: ReactNode }) => (
        <Provider store={store}>
          <I18nextProvider i18n={i18n}>
            <ToastProvider>{children}</ToastProvider>
          </I18nextProvider>
        </Provider>
      ),
    },
  )
  expect(result.current.status).toBe('checking')
  await act(() => vi.advanceTimersByTimeAsync(10_000))
  expect(result.current.status).toBe('unavailable')
  const change = vi.fn()
  act(() => result.current.request(change))
  expect(result.current.toasts).toHaveLength(1)
  expect(result.current.talisoSyncIntroduction.isOpen).toBe(false)

  answer()
  await act(() => vi.advanceTimersByTimeAsync(100))
  expect(result.current.toasts).toEqual([])
  act(() => result.current.request(change))
  expect(change).toHaveBeenCalledOnce()
})
