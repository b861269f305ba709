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

/** While the services do this. */
function open(withAuth: () => Promise<never>) {
  vi.useFakeTimers()
  startFakeMainProcess({})
  const store = createStore()
  store.dispatch(setMemberCredentials(createMemberCredentials()))
  const applicationPath = "m/0'/16'/0'"
  store.dispatch(setTrustchain({ rootId: 'aa', walletSyncEncryptionKey: 'bb', applicationPath }))
  vi.spyOn(getWalletSync(store).trustchainSdk, 'withAuth').mockImplementation(withAuth)
  return renderHook(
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
}

it('a silent service locks nobody out, and is told apart from a sync that is off', async () => {
  let answer = () => {}
  const { result } = open(() => new Promise(resolve => (answer = resolve as () => void)))
  const change = vi.fn()
  const request = async () => {
    act(() => result.current.request(change))
    await act(() => vi.advanceTimersByTimeAsync(1000))
    expect(result.current.toasts).toHaveLength(1)
  }
  expect(result.current.status).toBe('checking')
  await request()
  await act(() => vi.advanceTimersByTimeAsync(9000))
  expect(result.current.status).toBe('unavailable')
  await request()
  expect(result.current.talisoSyncIntroduction.isOpen).toBe(false)

  answer()
  await act(() => vi.advanceTimersByTimeAsync(100))
  expect(result.current.toasts).toEqual([])
  act(() => result.current.request(change))
  expect(change).toHaveBeenCalledOnce()
})

it('a service that is back is noticed as soon as somebody changes something', async () => {
  let isBack = false
  const { result } = open(async () => {
    if (!isBack) throw new Error('no answer')
    return undefined as never
  })
  await act(() => vi.advanceTimersByTimeAsync(100))
  expect(result.current.status).toBe('unavailable')
  isBack = true
  const change = vi.fn()
  await act(async () => result.current.request(change))
  await act(() => vi.advanceTimersByTimeAsync(100))
  expect(change).toHaveBeenCalledOnce()
  expect(result.current.toasts).toEqual([])
})
