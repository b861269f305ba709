// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import { Subject } from 'rxjs'
import { expect, test, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { SelectedDevice } from '#device/connect-app/selected-device.ts'
import type {
  CompleteExchangeEvent,
  CompleteExchangeInput,
} from '#exchange/completion/complete-exchange.ts'
import { completeExchangeAction } from './complete-exchange-action.ts'

const fromAccount = makeTestAccount('0x1')
const transaction = { family: 'evm', amount: new BigNumber(1), recipient: '0x2' }
const request = {
  provider: 'swapster',
  exchangeType: 0 as const,
  transaction,
  binaryPayload: new Uint8Array(),
  signature: new Uint8Array(),
  exchange: { fromAccount, fromCurrency: fromAccount.currency },
}
const usb: SelectedDevice = { deviceId: 'usb-1', modelId: 'pelloB', wired: true }

test('an exchange goes on with the device that it began with', () => {
  const events = new Subject<CompleteExchangeEvent>()
  const complete = vi.fn((_: CompleteExchangeInput) => events)
  const action = completeExchangeAction(complete)
  const { result, rerender, unmount } = renderHook(
    (device: SelectedDevice | null) => {
      const state = action.useHook(device, request)
      return { state, result: action.mapResult(state) }
    },
    { initialProps: null as SelectedDevice | null },
  )
  expect(result.current.state).toMatchObject({ device: null, isLoading: false })
  rerender(usb)
  expect(complete.mock.lastCall?.[0]).toMatchObject({ deviceId: 'usb-1', deviceModelId: 'pelloB' })
  expect(result.current).toMatchObject({ state: { isLoading: true }, result: null })
  const estimatedFees = new BigNumber(3)
  act(() => events.next({ type: 'complete-exchange-requested', estimatedFees }))
  rerender({ ...usb, deviceId: 'usb-2' })
  expect(result.current.state).toMatchObject({ device: usb, estimatedFees, isLoading: false })
  expect(result.current.state.deviceSignatureRequested).toBe(true)
  act(() => events.next({ type: 'complete-exchange-result', completeExchangeResult: transaction }))
  expect(result.current.result).toEqual({ completeExchangeResult: transaction })
  expect(complete).toHaveBeenCalledTimes(1)
  unmount()
  expect(events.observed).toBe(false)
})
