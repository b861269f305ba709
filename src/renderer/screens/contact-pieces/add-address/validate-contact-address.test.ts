import { expect, test, vi } from 'vitest'
import { getRegistriesForDomain, validateDomain } from '#core/domain-names/registries.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import { createContactAddressValidation } from './validate-contact-address.ts'

const [good, bad] = ['0xAb', '0xBad']
const resolveDomain = vi.fn(async (domain: string) => {
  const address = { 'ann.eth': good, 'crook.eth': bad, 'coin.eth': 'bc1' }[domain]
  return address ? [{ registry: 'ens', domain, address, type: 'forward' as const }] : []
})
const bridge = { validateAddress: async (address: string) => address.startsWith('0x') }
const validate = createContactAddressValidation({
  findTokenById: async () => undefined,
  getAccountBridgeByFamily: async () => bridge as unknown as AccountBridge<never, never, never>,
  supportsDomain: () => true,
  getRegistriesForDomain,
  validateDomain,
  resolveDomain,
  isAddressSanctioned: async (_currency, address) => {
    if (address === '0xDown') throw new Error('the list is out of reach')
    return address === bad
  },
})

test.each([
  [good, { status: 'valid', resolvedAddress: good, isDomain: false }],
  ['ANN.eth', { status: 'valid', resolvedAddress: good, isDomain: true }],
  ['bc1', { status: 'invalid_format', isDomain: false }],
  ['coin.eth', { status: 'invalid_format', isDomain: true }],
  ['nobody.eth', { status: 'domain_not_found' }],
  [bad, { status: 'sanctioned', isDomain: false }],
  ['crook.eth', { status: 'sanctioned', isDomain: true }],
  ['0xDown', { status: 'unavailable' }],
])('%s: %j', async (address, result) => {
  expect(await validate({ currencyId: 'ethereum', address })).toEqual(result)
})

test('a name that no device shows is looked up nowhere, a token without network neither', async () => {
  resolveDomain.mockClear()
  expect(await validate({ currencyId: 'ethereum', address: 'zoë.eth' })).toEqual({
    status: 'domain_not_found',
  })
  expect(resolveDomain).not.toHaveBeenCalled()
  expect(await validate({ currencyId: 'moon/erc20/x', address: good })).toEqual({
    status: 'unavailable',
  })
})
