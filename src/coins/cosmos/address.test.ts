import { bech32 } from '@scure/base'
import { expect, test } from 'vitest'
import { findKeyType, isCosmosAddress, isValidatorAddress } from './address.ts'

const address = 'cosmos19rl4cm2hmr8afy4kldpxz3fka4jguq0auqdal4'
const validator = 'cosmosvaloper1sjllsnramtg3ewxqwwrwjxfgc4n4ef9u2lcnj0'

test.each([
  ['an account', address, 'cosmos', true],
  ['a validator', validator, 'cosmos', false],
  ['a mistyped one', address.replace('rl4', 'rl5'), 'cosmos', false],
  ['another network’s', address, 'osmo', false],
  [
    'another one that begins with the same letter',
    bech32.encode('neutron', bech32.decode(address).words),
    'nyx',
    false,
  ],
  ['nothing', '', 'cosmos', false],
])('%s', (_case, text, currencyId, isValid) => {
  expect(isCosmosAddress(text, currencyId)).toBe(isValid)
})

test('the address tells the kind of its key', () => {
  expect(isValidatorAddress(validator, 'cosmos')).toBe(true)
  // Of the well-known phrase "abandon … about".
  const key = '024f4e2ad99c34d60b9ba6283c9431a8418af8673212961f97a77b6377fcd05b62'
  expect(findKeyType(key, address, 'cosmos')).toBe('/cosmos.crypto.secp256k1.PubKey')
  const etherKey = '0237b0bb7a8288d38ed49a524b5dc98cff3eb5ca824c9f9dc0dfdb3d9cd600f299'
  const injective = 'inj1npvwllfr9dqr8erajqqr6s0vxnk2ak55re90dz'
  expect(findKeyType(etherKey, injective, 'injective')).toContain('ethsecp256k1')
  expect(findKeyType(etherKey, address, 'cosmos')).toBeUndefined()
})
