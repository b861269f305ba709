import { type Observable, of, throwError } from 'rxjs'
import { beforeAll, expect, test, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { setEnv } from '#core/env/env.ts'
import { UserRefusedAddress, WrongDeviceForAccount } from '#core/errors/device-errors.ts'
import { TransportStatusError } from '#core/errors/transport-status.ts'
import { createMockBridge } from '#core/mock-bridge/family-mock-bridge.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import type { AddressResult } from '#core/model/device-access.ts'
import { verifyAddress } from './verify-address-job.ts'

const account = makeTestAccount('0x1')
const receive = vi.fn<() => Observable<AddressResult>>()
const answer = (address: string) => of({ address, path: '', publicKey: '' })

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
beforeAll(() => setEnv('MOCK', 'seed'))

const refuse = (error: Error) => throwError(() => error)

test.each([
  ['another device shows nothing', [answer('0x2')], ['mismatch']],
  [
    'the device shows another address',
    [answer('0x1'), refuse(new WrongDeviceForAccount())],
    ['verifying', 'mismatch'],
  ],
  [
    'an app that shows no addresses',
    [answer('0x1'), refuse(new TransportStatusError(0x6d00))],
    ['verifying', 'unsupported'],
  ],
  [
    'a refusal, and another try',
    [answer('0x1'), refuse(new UserRefusedAddress()), answer('0x1'), answer('0x1')],
    ['verifying', 'cancelled', 'verifying', 'verified'],
  ],
])('%s', async (_, answers, expected) => {
  for (const one of answers) receive.mockReturnValueOnce(one)
  const states: string[] = []
  await verifyAddress(account).forEach(state => {
    states.push(state.type)
    if (state.type === 'cancelled') state.retry()
  })
  expect(states).toEqual(expected)
})
