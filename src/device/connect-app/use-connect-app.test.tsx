// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import { StrictMode } from 'react'
import { Subject } from 'rxjs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { LockedDeviceError } from '#core/errors/device-errors.ts'
import type { ConnectAppEvent } from './connect-app-event.ts'
import type { SelectedDevice } from './selected-device.ts'
import { connectAppAction } from './use-connect-app.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const device: SelectedDevice = { deviceId: 'usb-1', modelId: 'pelloB', wired: true }
const account = makeTestAccount('0x1')

function show() {
  const runs: Subject<ConnectAppEvent>[] = []
  const action = connectAppAction(() => {
    const run = new Subject<ConnectAppEvent>()
    runs.push(run)
    return run
  })
  const hook = renderHook(({ selected, shown }) => action.useHook(selected, { account: shown }), {
    initialProps: { selected: device as SelectedDevice | null, shown: account },
    wrapper: StrictMode,
  })
  const state = () => hook.result.current
  const emit = (event: ConnectAppEvent) => act(async () => runs.at(-1)?.next(event))
  return { ...hook, runs, emit, state, result: () => action.mapResult(state()) }
}

const opened = { type: 'opened', app: { name: 'Ethereum', version: '1.19.0' } } as const

test('prompts follow the device, and its restart changes nothing', async () => {
  const { emit, state, result, runs, rerender } = show()
  expect(state()).toMatchObject({ device, isLoading: true, opened: false })
  await emit({ type: 'ask-open-app', appName: 'Ethereum' })
  expect(state()).toMatchObject({ requestOpenApp: 'Ethereum', isLoading: false })
  const started = runs.length

  rerender({ selected: null, shown: account })
  await act(async () => vi.advanceTimersByTime(3000))
  rerender({ selected: { ...device, deviceId: 'usb-2' }, shown: { ...account, blockHeight: 7 } })
  await emit({ ...opened, derivedAddress: account.freshAddress })
  expect(runs).toHaveLength(started)
  expect(state()).toMatchObject({ opened: true, requestOpenApp: null })
  expect(result()).toMatchObject({ device: { modelId: 'pelloB' }, appAndVersion: opened.app })

  rerender({ selected: null, shown: account })
  await act(async () => vi.advanceTimersByTime(7000))
  expect(state()).toMatchObject({ device: null, opened: false })
  expect(runs.at(-1)?.observed).toBe(false)
})

test('a device with another seed gives no result; after a failure the user can try again', async () => {
  const { emit, state, result, runs, unmount } = show()
  await emit({ ...opened, derivedAddress: '0x2' })
  expect(state().inWrongDeviceForAccount).toEqual({ accountName: expect.any(String) })
  expect(result()).toBeNull()

  await act(async () => runs.at(-1)?.error(new LockedDeviceError()))
  expect(state()).toMatchObject({ device, error: { name: 'LockedDeviceError' }, opened: false })
  await act(async () => state().onRetry())
  expect(state()).toMatchObject({ device, error: null, isLoading: true })
  await emit({ ...opened, derivedAddress: account.freshAddress })
  expect(result()).not.toBeNull()
  unmount()
  expect(runs.every(run => !run.observed)).toBe(true)
})
