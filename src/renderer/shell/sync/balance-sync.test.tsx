// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import type { SyncRefreshState } from '#core/sync/use-sync-refresh.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { usePortfolioBalanceSync } from './use-portfolio-balance-sync.ts'

const triggerRefresh = vi.fn()
const idle: SyncRefreshState = {
  isPending: false,
  stablePending: false,
  hasCvOrBridgeError: false,
  hasWalletSyncError: false,
  cvPending: false,
  triggerRefresh,
}
const pending = { stablePending: true }
let status: SyncRefreshState = { ...idle, ...pending }
vi.mock('./use-sync-status.ts', () => ({ useSyncStatus: () => status }))
let balanceAvailable = true
vi.mock('#core/portfolio/use-portfolio.ts', () => ({
  useThrottledPortfolio: () => ({ balanceAvailable }),
}))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

function startWallet() {
  const store = createStore()
  store.dispatch(replaceAccounts([makeTestAccount('0x1', { lastSyncDate: new Date() })]))
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>{children}</Provider>
  )
  const { result, rerender } = renderHook(() => usePortfolioBalanceSync(), { wrapper })
  const report = async (change: Partial<SyncRefreshState>) => {
    status = { ...idle, ...change }
    rerender()
    await act(async () => vi.advanceTimersByTime(3000))
    const { syncPhase, isBalanceLoading } = result.current
    return [syncPhase, isBalanceLoading]
  }
  return { store, result, report }
}

it('tells how far the balance can be trusted, from the first sync to a failed refresh', async () => {
  const { store, result, report } = startWallet()

  expect(await report(pending)).toEqual(['syncing', true])
  expect(await report({})).toEqual(['synced', false])
  expect(await report(pending)).toEqual(['synced', false])

  act(() => result.current.handleSync())
  expect(triggerRefresh).toHaveBeenCalledOnce()
  expect(await report(pending)).toEqual(['syncing', true])
  expect(await report({ hasCvOrBridgeError: true })).toEqual(['failed', false])
  expect(store.getState().syncRefresh.hasCompletedInitialSync).toBe(true)
})

it('does not wait for ever for prices that do not come', async () => {
  balanceAvailable = false
  status = idle
  // An account that was just added needs no sync.
  expect(await startWallet().report({})).toEqual(['synced', false])

  const { report } = startWallet()
  expect(await report(pending)).toEqual(['syncing', true])
  expect(await report({ hasCvOrBridgeError: true })).toEqual(['failed', false])
  expect(await report(pending)).toEqual(['syncing', true])
  expect(await report({})).toEqual(['synced', false])
})
