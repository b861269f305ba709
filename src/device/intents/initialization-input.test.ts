import { expect, test } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import { buildDeviceInitializationInput } from './initialization-input.ts'

const account = makeTestAccount('0x1')
const tokenCurrency = { name: 'Test Dollar' } as TokenCurrency

test('an account asks for its app, its device and a device that still supports it', async () => {
  const appRequest = { account, tokenCurrency }
  expect(await buildDeviceInitializationInput({ appRequest, flow: 'send' })).toEqual({
    appName: 'Ethereum',
    dependencies: [],
    requireLatestFirmware: false,
    requiresDerivation: {
      currencyId: 'ethereum',
      derivationMode: account.derivationMode,
      path: account.freshAddressPath,
    },
    expectedAccount: {
      accountName: expect.any(String),
      acceptableDerivedAddresses: expect.arrayContaining([account.freshAddress]),
    },
    deprecation: { flow: 'send', currencyName: 'Test Dollar' },
  })
  const anyDevice = await buildDeviceInitializationInput({ appRequest, skipWrongDeviceCheck: true })
  expect([anyDevice.expectedAccount, anyDevice.deprecation]).toEqual([undefined, undefined])
  await expect(buildDeviceInitializationInput({ appRequest: {} })).rejects.toThrow(
    'appName or currency or account is missing',
  )
})
