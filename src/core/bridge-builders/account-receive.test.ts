import { expect, test, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { LockedDeviceError, UserRefusedOnDevice } from '#core/errors/device-errors.ts'
import { TransportStatusError } from '#core/errors/transport-status.ts'
import type { AddressFunction } from '#core/model/device-access.ts'
import { createAccountReceive, getAddressWithErrorMapping } from './account-receive.ts'

test.each([
  [new TransportStatusError(0x6985), false, 'UserRefusedAddress'],
  [new UserRefusedOnDevice(), true, 'UserRefusedAddress'],
  [new TransportStatusError(0x6b00), true, 'UserRefusedAddress'],
  [new TransportStatusError(0x6b00), false, 'TransportStatusError'],
  [new LockedDeviceError(), true, 'LockedDeviceError'],
])('%s with verify %s becomes %s', async (thrown, verify, name) => {
  const getAddress = getAddressWithErrorMapping(async () => {
    throw thrown
  })
  const request = { path: "44'/0'", currency: getCryptoCurrencyById('bitcoin'), derivationMode: '' }
  await expect(getAddress('device', { ...request, verify })).rejects.toMatchObject({ name })
})

test('who leaves while the device shows the address gives the device up', () => {
  const getAddress = vi.fn<AddressFunction>(() => new Promise(() => {}))
  const receive = createAccountReceive(getAddress)
  const shown = receive(makeTestAccount('0xab'), { deviceId: '', verify: true }).subscribe()
  const signal = getAddress.mock.lastCall?.[1].signal
  expect(signal?.aborted).toBe(false)
  shown.unsubscribe()
  expect(signal?.aborted).toBe(true)
})
