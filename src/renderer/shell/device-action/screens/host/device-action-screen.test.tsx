// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { type ReactNode, StrictMode } from 'react'
import { Provider } from 'react-redux'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import { setAnalyticsClient, setAnalyticsEnabledGetter } from '#core/analytics/analytics-hub.ts'
import { SceneSurroundings } from '#design/gallery/scene-surroundings.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { addDevice } from '#renderer/shell/store/devices.slice.ts'
import { setLastOnboardedDevice } from '#renderer/shell/store/settings/settings.slice.ts'
import { openTestWallet } from '#sandbox/test-wallet.ts'
import { managerAction } from '../../adapters/manager-action.ts'
import {
  type SignTransactionRequest,
  useTransactionAction,
} from '../../adapters/use-transaction-action.ts'
import { DeviceActionScreen } from './device-action-screen.tsx'

let wallet: Awaited<ReturnType<typeof openTestWallet>>
beforeEach(async () => {
  wallet = await openTestWallet('ripple')
})
afterEach(async () => {
  cleanup()
  await wallet.sandbox.stop()
})

const connected = { deviceId: '', modelId: 'pelloB', wired: true } as const

function draw(children: ReactNode, devices: readonly (typeof connected)[] = [connected]) {
  const store = createStore()
  store.dispatch(setLastOnboardedDevice(connected))
  for (const device of devices) store.dispatch(addDevice(device))
  const page = render(
    <StrictMode>
      <Provider store={store}>
        <SceneSurroundings scheme="light">{children}</SceneSurroundings>
      </Provider>
    </StrictMode>,
  )
  return { ...page, store }
}

const seen = (text: string | RegExp) => screen.findByText(text)
const question = () => wallet.sandbox.device.screen().question?.title
const openSessions = () => wallet.sandbox.kit.listConnectedDevices()

/** As it is when it was just plugged in. */
function startDevice() {
  const { device } = wallet.sandbox
  device.unplug()
  device.plug()
  device.lock()
}

async function preparePayment(): Promise<SignTransactionRequest> {
  const [account] = await wallet.scan()
  if (!account) throw new Error('The sandbox has no account')
  const { road } = await import('#sandbox/families/xrp.ts')
  const payment = { ...road, amount: new BigNumber(12_500_000) }
  const transaction = await wallet.prepare(account, payment)
  const status = await wallet.bridge.getTransactionStatus(account, transaction)
  await expect.poll(openSessions).toEqual([])
  return { account, transaction, status }
}

function Payment(props: { request: SignTransactionRequest; onResult(result: object): void }) {
  return <DeviceActionScreen {...props} action={useTransactionAction()} location="Send Modal" />
}

test('a payment is unlocked, opened, compared and signed, or refused', async () => {
  const { device } = wallet.sandbox
  const request = await preparePayment()
  device.configure({ answers: 'buttons' })
  startDevice()
  const onResult = vi.fn()
  draw(<Payment request={request} onResult={onResult} />)

  await seen('Your device is locked')
  device.unlock()
  await seen('Open the XRP app on your device')
  await expect.poll(question).toBeTruthy()
  device.approve()
  await seen('Check the details and sign on your device')
  await seen('12.5 XRP')
  await expect.poll(question).toBeTruthy()
  device.refuse()
  await expect
    .poll(() => onResult.mock.lastCall?.[0])
    .toMatchObject({
      transactionSignError: { name: 'UserRefusedOnDevice' },
    })
  cleanup()

  draw(<Payment request={request} onResult={onResult} />)
  await seen('Check the details and sign on your device')
  await expect.poll(question).toBeTruthy()
  device.approve()
  await expect.poll(() => onResult.mock.lastCall?.[0]).toHaveProperty('signedOperation')
  expect(onResult).toHaveBeenCalledTimes(2)
})

test('without a device it asks for one at once, and goes on when it is there', async () => {
  const request = await preparePayment()
  wallet.sandbox.device.configure({ answers: 'buttons' })
  const { store } = draw(<Payment request={request} onResult={vi.fn()} />, [])
  expect(screen.getByText('Connect and unlock your device')).toBeTruthy()
  act(() => void store.dispatch(addDevice(connected)))
  await seen('Check the details and sign on your device')
})

test.each([
  ['locked', 'Your device is locked'],
  ['asked to open the app', 'Open the XRP app on your device'],
  ['signing', 'Check the details and sign on your device'],
])('leaving while the device is %s lets it go', async (state, text) => {
  const { device } = wallet.sandbox
  const request = await preparePayment()
  device.configure({ answers: 'buttons' })
  if (state !== 'signing') startDevice()
  if (state === 'asked to open the app') setTimeout(device.unlock, 500)
  const onResult = vi.fn()
  const { unmount } = draw(<Payment request={request} onResult={onResult} />)
  await seen(text)
  unmount()
  if (question()) device.refuse()
  await expect.poll(openSessions).toEqual([])
  expect(onResult).not.toHaveBeenCalled()
})

test('the device manager gets in, also when the device needs a repair first', async () => {
  const { device } = wallet.sandbox
  device.configure({ answers: 'buttons', mode: 'bootloader' })
  const onResult = vi.fn()
  draw(<DeviceActionScreen action={managerAction} request={null} onResult={onResult} />)
  await seen('Your device needs a repair')
  fireEvent.click(screen.getByText('Repair'))
  await expect.poll(() => device.screen().locked).toBe(true)
  device.unlock()
  await seen(/^Allow the secure connection/)
  await expect.poll(question).toBeTruthy()
  device.approve()
  await expect
    .poll(() => onResult.mock.lastCall?.[0])
    .toMatchObject({ result: { installed: [{ name: 'Ethereum' }] } })
})

test('analytics hear what keeps a device from adding an account', async () => {
  const track = vi.fn()
  setAnalyticsClient({ track, log: () => {} })
  setAnalyticsEnabledGetter(() => true)
  wallet.sandbox.device.lock()
  draw(<DeviceActionScreen action={managerAction} request={null} location="Add account modal" />)
  await expect.poll(() => track.mock.calls.map(([event]) => event)).toEqual(['Device locked'])
})
