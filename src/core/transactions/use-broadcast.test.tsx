// @vitest-environment jsdom
import { renderHook, waitFor } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { makeTestAccount, makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import type { CurrencyBridge, FamilyBridge } from '#core/model/account-bridge.ts'
import type { DeviceReview } from '#core/model/coin-module-descriptor.ts'
import { useBroadcast } from './use-broadcast.ts'
import { useDeviceTransactionConfig } from './use-device-transaction-config.ts'

const account = makeTestAccount('0x1')
const operation = makeTestOperation(account.id)
const signedOperation = { operation, signature: '0xsigned' }

const broadcast = vi.fn()
const review = vi.fn<DeviceReview>()
registerCoinModules([
  {
    family: 'evm',
    currencyIds: ['ethereum'],
    loadTransaction: () => Promise.reject(new Error('not needed')),
    loadSetup: async () => ({
      resolver: () => Promise.reject(new Error('not needed')),
      accountBridge: {
        broadcast,
        nameSent: async () => operation,
        findSent: async () => undefined,
      } as unknown as FamilyBridge,
      currencyBridge: {} as CurrencyBridge,
    }),
    loadDeviceTxConfig: async () => review,
  },
])

afterEach(() => void vi.useRealTimers())

it('tells of a broadcast after three seconds, and of a failure at once', async () => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const logger = vi.fn(() => {
    throw new Error('logging broke')
  })
  const { result } = renderHook(() => useBroadcast({ account, logger }))
  const done = vi.fn()

  broadcast.mockResolvedValueOnce(operation)
  result.current(signedOperation).then(done)
  await vi.advanceTimersByTimeAsync(2999)
  expect(done).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect(done).toHaveBeenCalledWith(operation)

  broadcast.mockRejectedValueOnce('refused by the node')
  await expect(result.current(signedOperation)).rejects.toBe('refused by the node')
  expect(logger.mock.calls).toMatchObject([
    [{ status: 'success', currencyId: 'ethereum', isSendMax: false }],
    [{ status: 'failure', error: { message: 'refused by the node' } }],
  ])
})

it('shows the review of the latest transaction, however late an earlier one comes', async () => {
  const answers: Record<string, () => void> = {}
  review.mockImplementation(
    ({ transaction }) =>
      new Promise(resolve => {
        const field = { type: 'text' as const, label: 'To', value: transaction.recipient }
        answers[transaction.recipient] = () => resolve([field])
      }),
  )
  const status = {} as Parameters<DeviceReview>[0]['status']
  const transactions = { first: { recipient: 'first' }, second: { recipient: 'second' } }
  const { result, rerender } = renderHook(
    ({ transaction }) => useDeviceTransactionConfig({ account, transaction, status }),
    { initialProps: { transaction: transactions.first } },
  )
  rerender({ transaction: transactions.second })
  await waitFor(() => expect(Object.keys(answers)).toHaveLength(2))
  answers.second?.()
  answers.first?.()
  await waitFor(() => expect(result.current.loading).toBe(false))
  expect(result.current.fields).toMatchObject([{ value: 'second' }])
})
