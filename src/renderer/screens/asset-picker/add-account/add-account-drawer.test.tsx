// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, within } from '@testing-library/react'
import { StrictMode } from 'react'
import { Provider } from 'react-redux'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { SceneSurroundings } from '#design/gallery/scene-surroundings.tsx'
import { supplyHost } from '#design/host/host.ts'
import { DeviceActionErrorScreen } from '#renderer/shell/device-action/screens/errors/device-action-error-screen.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { addDevice } from '#renderer/shell/store/devices.slice.ts'
import {
  setLastOnboardedDevice,
  updateSettings,
} from '#renderer/shell/store/settings/settings.slice.ts'
import { openTestWallet } from '#sandbox/test-wallet.ts'
import type { OnAccount } from '../opening/use-open-asset-flow.ts'
import { AddAccountDrawer } from './add-account-drawer.tsx'

supplyHost({ DeviceActionErrorScreen })

let wallet: Awaited<ReturnType<typeof openTestWallet>>
beforeEach(async () => {
  wallet = await openTestWallet('ripple')
})
afterEach(async () => {
  cleanup()
  await wallet.sandbox.stop()
})

function draw(onAccountSelected?: OnAccount, onLeave?: () => void) {
  const store = createStore()
  const device = { deviceId: '', modelId: 'pelloB', wired: true } as const
  store.dispatch(setLastOnboardedDevice(device))
  store.dispatch(addDevice(device))
  const { unmount } = render(
    <StrictMode>
      <Provider store={store}>
        <SceneSurroundings scheme="light">
          <AddAccountDrawer
            currency={wallet.currency}
            onAccountSelected={onAccountSelected}
            onLeave={onLeave}
          />
        </SceneSurroundings>
      </Provider>
    </StrictMode>,
  )
  return { store, unmount }
}

const seen = (text: string | RegExp) => screen.findByText(text)
const press = (name: string | RegExp) =>
  act(async () => fireEvent.click(screen.getByRole('button', { name })))

test('what the device holds is found, added, named and handed over', async () => {
  const [onAccountSelected, onLeave] = [vi.fn(), vi.fn()]
  const { store, unmount } = draw(onAccountSelected, onLeave)
  await seen('1 account found')
  const row = (name: string) => screen.getByTestId(`account-row-${name}`)
  expect(row('XRP 1').ariaChecked).toBe('true')
  expect(row('XRP 2').ariaChecked).toBe('false')

  await press('Add 1 account')
  await seen('Account added')
  await press('Edit account item')
  fireEvent.change(screen.getByLabelText('Account name'), { target: { value: ' Savings ' } })
  await press('Save')
  await seen('Savings')
  act(() => void store.dispatch(updateSettings({ discreetMode: true })))
  expect(within(row('Savings')).getByText(/XRP$/).textContent).toMatch(/^\*\*\*/)
  await press('Continue')
  const [account] = store.getState().accounts
  expect(onAccountSelected).toHaveBeenCalledExactlyOnceWith(account, undefined)
  unmount()
  await Promise.resolve()
  expect(onLeave).not.toHaveBeenCalled()
})

const scanning = () => screen.findByTestId('modular-drawer-screen-SCAN_ACCOUNTS')
const openSessions = () => wallet.sandbox.kit.listConnectedDevices()

test('a device that locks during the scan can go on', async () => {
  draw()
  await scanning()
  wallet.sandbox.device.lock()
  await seen('Your device is locked')
  wallet.sandbox.device.unlock()
  await press('Try again')
  await seen('1 account found')
})

test('leaving during the scan lets the device go, and whoever asked hears of it', async () => {
  const onLeave = vi.fn()
  const { store, unmount } = draw(vi.fn(), onLeave)
  await scanning()
  expect(onLeave).not.toHaveBeenCalled()
  unmount()
  await expect.poll(openSessions).toEqual([])
  expect(store.getState().accounts).toEqual([])
  expect(onLeave).toHaveBeenCalledOnce()
})
