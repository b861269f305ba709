// @vitest-environment jsdom
import { renderHook } from '@testing-library/react'
import { Provider } from 'react-redux'
import { expect, it, vi } from 'vitest'
import { makeTestAccount, makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { setAnalyticsClient, setAnalyticsEnabledGetter } from '#core/analytics/analytics-hub.ts'
import { setOverride } from '#core/feature-flags/feature-flags.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { appPayments, useEarnReports } from './use-earn-reports.ts'

it.each([
  ['confirmed', {}],
  ['failed', { hasFailed: true }],
  ['lost', undefined],
])('tells once that a payment of the app was %s', async (status, end) => {
  const track = vi.fn()
  setAnalyticsClient({ track, log() {} })
  setAnalyticsEnabledGetter(() => true)
  const account = makeTestAccount('0x1')
  const payment = makeTestOperation(account.id, { hash: 'HASH' })
  const store = createStore()
  const show = (pendingOperations: (typeof payment)[], operations: (typeof payment)[] = []) =>
    store.dispatch(replaceAccounts([{ ...account, pendingOperations, operations }]))
  store.dispatch(setOverride({ key: 'earnTxLifecycleMonitoring', value: { enabled: true } }))
  renderHook(() => useEarnReports('earn', true), {
    wrapper: ({ children }) => <Provider store={store}>{children}</Provider>,
  })

  show([payment])
  for (const appId of ['earn', 'other']) {
    appPayments.next({ appId, accountId: account.id, hash: 'HASH' })
  }
  show([payment])
  const found = end && [{ ...payment, ...end }]
  show([], found)
  show([], found)
  await vi.waitFor(() => expect(track).toHaveBeenCalled())
  expect(track).toHaveBeenCalledOnce()
  expect(track.mock.lastCall).toMatchObject([
    'earn_transaction_ended',
    { status, currency: 'ethereum' },
  ])
})
