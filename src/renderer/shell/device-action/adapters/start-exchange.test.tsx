// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react'
import { type ObservedValueOf, of, Subject } from 'rxjs'
import { afterEach, expect, test, vi } from 'vitest'
import { evmFamily } from '#coins/evm/family.ts'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { setEnv } from '#core/env/env.ts'
import { UserRefusedOnDevice } from '#core/errors/device-errors.ts'
import type { ConnectAppExec } from '#device/connect-app/connect-app.ts'
import type { ConnectAppEvent } from '#device/connect-app/connect-app-event.ts'
import type { SelectedDevice } from '#device/connect-app/selected-device.ts'
import { type StartExchangeTask, useStartExchangeAction } from './use-start-exchange-action.ts'

registerCoinModules([evmFamily])

const installedAppVersions = [{ name: 'Polygon', version: '1.2.0' }]
const connect = vi.fn<ConnectAppExec>(() =>
  of<ConnectAppEvent[]>(
    { type: 'listed-apps', installedAppVersions },
    { type: 'opened', app: { name: 'Exchange', version: '3.0.0' } },
  ),
)
vi.mock(import('./choose-executor.ts'), () => ({ chooseConnectAppExec: () => connect }))

afterEach(() => {
  cleanup()
  setEnv('SWAP_DISABLE_APPS_INSTALL', false)
})

const account = (id: string, managerAppName: string) =>
  makeTestAccount('0x1', { currency: { ...getCryptoCurrencyById(id), managerAppName } })
const request = {
  exchangeType: 0,
  provider: 'swapster',
  exchange: {
    fromAccount: account('polygon', 'Polygon'),
    toAccount: account('bitcoin', 'Bitcoin'),
  },
}
const usb: SelectedDevice = { deviceId: 'usb-1', modelId: 'pelloB', wired: true }
const other: SelectedDevice = { deviceId: 'usb-2', modelId: 'tavro', wired: true }

type Started = ObservedValueOf<ReturnType<StartExchangeTask>>

async function start() {
  const task = new Subject<Started>()
  const startExchange = vi.fn<StartExchangeTask>(() => task)
  const hook = renderHook(
    selected => {
      const action = useStartExchangeAction(startExchange)
      const state = action.useHook(selected, request)
      return { state, result: action.mapResult(state) }
    },
    { initialProps: usb },
  )
  await act(async () => {})
  return { ...hook, task, startExchange, latest: () => hook.result.current }
}

test('an exchange starts on one device, whichever is selected meanwhile', async () => {
  const { rerender, task, startExchange, latest, unmount } = await start()
  expect(startExchange).toHaveBeenCalledWith({
    device: usb,
    exchangeType: 0,
    provider: 'swapster',
    appVersion: '3.0.0',
  })
  expect(latest().state).toMatchObject({ isLoading: true, freezeSelectedDevice: true })
  rerender(other)
  await act(async () => {
    const startExchangeResult = { nonce: 'id', device: usb }
    task.next({ type: 'start-exchange-result', startExchangeResult })
  })
  expect(latest().result).toEqual({
    startExchangeResult: {
      nonce: 'id',
      device: usb,
      exchangeAppVersion: '3.0.0',
      signingAppName: 'Polygon',
      signingAppVersion: '1.2.0',
    },
  })
  expect(startExchange).toHaveBeenCalledTimes(1)
  unmount()
  expect(task.observed).toBe(false)
})

test('a failure is the result, with the device on which it happened', async () => {
  const { task, latest } = await start()
  await act(async () => task.error(new UserRefusedOnDevice()))
  expect(latest().result).toEqual({
    startExchangeError: { error: new UserRefusedOnDevice(), device: usb },
  })
})

test.each([
  [false, { dependencies: ['Polygon', 'Bitcoin', 'Ethereum'], requireLatestFirmware: true }],
  [true, { dependencies: [], requireLatestFirmware: false }],
])('the apps that it needs are installed first, unless that is off: %s', async (isOff, apps) => {
  setEnv('SWAP_DISABLE_APPS_INSTALL', isOff)
  await start()
  expect(connect.mock.lastCall?.[0].request).toMatchObject({ appName: 'Exchange', ...apps })
})
