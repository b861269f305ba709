import { expect, it } from 'vitest'
import { setEnv } from '#core/env/env.ts'
import { applyEvmConfigEnvOverrides } from './config-overrides.ts'

it('lets the environment decide over EVM currencies, as far as it says something', () => {
  setEnv('EXPLORER', 'https://explorer.test')
  setEnv('EVM_FORCE_LEGACY_TRANSACTIONS', true)
  expect(applyEvmConfigEnvOverrides({ node: { type: 'taliso' } })).toEqual({
    node: { type: 'taliso' },
    talisoExplorerUri: 'https://explorer.test',
    forceLegacyTransactions: true,
  })
  expect(applyEvmConfigEnvOverrides({ node: { type: 'external' } })).toEqual({
    node: { type: 'external' },
    forceLegacyTransactions: true,
  })
  expect(applyEvmConfigEnvOverrides('broken')).toEqual({})
})
