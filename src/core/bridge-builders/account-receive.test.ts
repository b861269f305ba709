import { expect, test } from 'vitest'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { LockedDeviceError, UserRefusedOnDevice } from '#core/errors/device-errors.ts'
import { TransportStatusError } from '#core/errors/transport-status.ts'
import { getAddressWithErrorMapping } from './account-receive.ts'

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
