import { expect, test } from 'vitest'
import { openTestWallet } from '#sandbox/test-wallet.ts'
import { registerConfigDefaults } from './config-defaults.ts'
import { findSettingMistakes } from './setting-mistakes.ts'

registerConfigDefaults('family', {
  config_currency_ethereum: { node: { type: 'taliso', explorerId: 'eth' }, chainId: 1 },
})
const overrides = (value: object) => ({ CONFIG_OVERRIDES: JSON.stringify(value) })

test.each<[string, Record<string, string>, object]>([
  [
    'a text where an object belongs',
    overrides({ config_currency_ethereum: { node: 'https://eth.test' } }),
    { place: 'CONFIG_OVERRIDES: config_currency_ethereum.node', problem: 'kind', detail: 'object' },
  ],
  [
    'an unknown currency',
    overrides({ config_currency_etherium: {} }),
    { place: 'CONFIG_OVERRIDES: config_currency_etherium', problem: 'currency' },
  ],
  [
    'an unknown name',
    overrides({ currency_ethereum: {} }),
    { place: 'CONFIG_OVERRIDES: currency_ethereum', problem: 'name' },
  ],
  [
    'an address without its scheme, deep inside',
    overrides({ config_currency_ethereum: { node: { type: 'external', uri: 'localhost:8545' } } }),
    { place: 'CONFIG_OVERRIDES: config_currency_ethereum.node.uri', problem: 'address' },
  ],
  [
    'an address without its scheme',
    { CAL_SERVICE_URL: 'cal.test' },
    { place: 'CAL_SERVICE_URL', problem: 'address' },
  ],
  [
    'a comma too many',
    { CONFIG_OVERRIDES: '{"a": 1,}' },
    { place: 'CONFIG_OVERRIDES', problem: 'json', detail: expect.stringContaining('position 8') },
  ],
  ['no number', { EXPORT_MAX_LOGS: 'many' }, { place: 'EXPORT_MAX_LOGS', problem: 'value' }],
])('%s is told by its place', (_, environment, mistake) => {
  expect(findSettingMistakes(environment)).toEqual([mistake])
})

test("the sandbox's own settings, and null, are no mistakes", async () => {
  const { sandbox } = await openTestWallet('ripple') // knows all families
  await sandbox.stop()
  expect(findSettingMistakes(sandbox.settings)).toEqual([])
  const fine = {
    config_currency_ethereum: { node: null },
    config_currency_aptos: { checkSanctionedAddress: true }, // has no values built in
  }
  expect(findSettingMistakes(overrides(fine))).toEqual([])
})
