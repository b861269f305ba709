// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { Subject } from 'rxjs'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { setEnv } from '#core/env/env.ts'
import { createMockBridge } from '#core/mock-bridge/family-mock-bridge.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import type { AddressResult } from '#core/model/device-access.ts'
import { isAddressDoubtful } from '#renderer/shell/store/accounts/doubtful-addresses.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { useAddressVerification } from './use-address-verification.ts'

const account = makeTestAccount('0x1')
const device: Device = { deviceId: 'usb', modelId: 'pelloB', wired: true }
const receive = vi.fn()
const onChangeAddressVerified = vi.fn()
let answers: Subject<AddressResult>

const store = createStore()
const wrapper = ({ children }: { children: ReactNode }) => (
  <Provider store={store}>{children}</Provider>
)

registerCoinModules([
  {
    family: 'evm',
    currencyIds: ['ethereum'],
    async loadMockBridge() {
      const mock = createMockBridge({ family: 'evm', fee: 1 })
      return { ...mock, accountBridge: { ...mock.accountBridge, receive } }
    },
  } as Partial<CoinModuleDescriptor> as CoinModuleDescriptor,
])
beforeAll(async () => {
  setEnv('MOCK', 'seed')
  await getAccountBridge(account)
})
beforeEach(() => {
  vi.clearAllMocks()
  answers = new Subject()
  receive.mockImplementation(() => answers)
})
afterEach(cleanup)

type Options = Parameters<typeof useAddressVerification>[0]

const start = (options: Partial<Options> = {}) => {
  const pending = { isAddressVerified: null, isDeviceSkipped: false, onChangeAddressVerified }
  const initialProps = { account, device, ...pending, ...options }
  return act(async () => renderHook(useAddressVerification, { initialProps, wrapper }))
}
const confirm = (address: string) =>
  act(async () => answers.next({ address, path: '', publicKey: '' }))

it('shows what the device confirmed, whatever a sync or a cable does meanwhile', async () => {
  const { result, rerender } = await start()
  const synced = { ...account, freshAddress: '0x2' }
  const pending = { isAddressVerified: null, isDeviceSkipped: false, onChangeAddressVerified }
  await act(async () => rerender({ account: synced, device, ...pending }))
  expect(result.current).toBe('0x1')
  expect(receive.mock.calls).toEqual([[account, { deviceId: 'usb', verify: true }]])

  await confirm('0xConfirmed')
  expect(onChangeAddressVerified.mock.calls).toEqual([[true]])
  expect(result.current).toBe('0xConfirmed')
})

it('asks no device once the user has left or goes on without one', async () => {
  const { unmount } = await start()
  unmount()
  await confirm('0xLate')
  expect(onChangeAddressVerified).not.toHaveBeenCalled()

  await start({ isDeviceSkipped: true })
  expect(receive).toHaveBeenCalledOnce()
})

it('says why there is no confirmation, and remembers a refusal until the next one', async () => {
  await start({ device: null })
  const refusal = Object.assign(new Error(), { name: 'UserRefusedAddress' })
  await start()
  await act(async () => answers.error(refusal))
  expect(onChangeAddressVerified.mock.calls).toEqual([
    [false, expect.objectContaining({ name: 'DisconnectedDevice' })],
    [false, refusal],
  ])
  expect(isAddressDoubtful(store.getState(), account)).toBe(true)
  answers = new Subject()
  await start()
  await confirm('0x1')
  expect(isAddressDoubtful(store.getState(), account)).toBe(false)
})
