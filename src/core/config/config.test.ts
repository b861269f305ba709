import { afterEach, expect, test, vi } from 'vitest'
import { getEnv, getEnvDefault, setEnv, setEnvValue } from '#core/env/env.ts'
import { registerConfigDefaults } from './config-defaults.ts'
import {
  activeWithStaking,
  createCoinConfigHolder,
  getCurrencyConfigForIdSafe,
  getCurrencyConfiguration,
} from './currency-config.ts'
import { KovaConfig } from './kova-config.ts'

registerConfigDefaults('family', {
  config_currency_near: {
    status: activeWithStaking,
    name: 'NEAR',
    infra: { API_NEAR_PRIVATE_NODE: '', API_NEARBLOCKS_INDEXER: '' },
  },
  get config_currency_celo() {
    return { node: getEnv('API_CELO_NODE') }
  },
})

afterEach(() => {
  KovaConfig.setProvider(undefined)
  KovaConfig.setAllOverrides({})
  setEnv('CONFIG_OVERRIDES', getEnvDefault('CONFIG_OVERRIDES'))
  setEnv('API_CELO_NODE', '')
})

test('records are merged layer over layer, other values replaced', () => {
  const remote: Record<string, unknown> = {
    config_currency_near: { infra: { API_NEAR_PRIVATE_NODE: 'remote' }, name: 'remote' },
    config_casper_generic_bridge: false,
  }
  setEnvValue(
    'CONFIG_OVERRIDES',
    '{"config_currency_near":{"infra":{"API_NEARBLOCKS_INDEXER":"deployment","API_NEAR_PRIVATE_NODE":"deployment"}}}',
  )
  KovaConfig.setProvider({ getValueByKey: key => remote[key] })
  KovaConfig.setAllOverrides({
    config_currency_near: { name: 'override', status: { features: [] } },
  })
  expect(getCurrencyConfiguration('near')).toEqual({
    status: { type: 'active', features: [] },
    name: 'override',
    infra: { API_NEAR_PRIVATE_NODE: 'remote', API_NEARBLOCKS_INDEXER: 'deployment' },
  })
  expect(KovaConfig.getValueByKey('config_casper_generic_bridge')).toBe(false)
  KovaConfig.setAllOverrides({ config_casper_generic_bridge: true })
  expect(KovaConfig.getValueByKey('config_casper_generic_bridge')).toBe(true)
})

test('the provider learns the type to read and the value to fall back to', () => {
  const getValueByKey = vi.fn()
  KovaConfig.setProvider({ getValueByKey })
  expect(KovaConfig.getValueByKey('config_casper_generic_bridge')).toBe(true)
  expect(getValueByKey).toHaveBeenCalledWith(
    'config_casper_generic_bridge',
    expect.objectContaining({ type: 'boolean', default: true }),
  )
})

test('whoever has a node of his own asks it for fees, unless he names a gas tracker', () => {
  const tracker = { type: 'taliso', explorerId: 'eth' }
  registerConfigDefaults('family', { config_currency_own: { node: tracker, gasTracker: tracker } })
  const trackerWith = (changes: object) => {
    setEnv('CONFIG_OVERRIDES', { config_currency_own: changes })
    return Object(KovaConfig.getValueByKey('config_currency_own')).gasTracker
  }
  expect(trackerWith({ minGasPrice: 1 })).toEqual(tracker)
  const node = { uri: 'https://node.test' }
  expect(trackerWith({ node: { ...node, type: 'external' } })).toBeUndefined()
  expect(trackerWith({ node })).toEqual(tracker)
  expect(trackerWith({ explorer: {}, gasTracker: tracker })).toEqual(tracker)
})

test('keys from outside never reach a prototype', () => {
  const hostile = JSON.parse('{"config_currency_near":{"__proto__":{"polluted":true}}}')
  KovaConfig.setAllOverrides({ ...hostile, constructor: { polluted: true } })
  expect(getCurrencyConfiguration('near')).not.toHaveProperty('polluted')
  expect(KovaConfig.getValueByKey('constructor')).toBeUndefined()
})

test('a currency is configured by the deployment, its family or not at all', () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  expect(() => getCurrencyConfiguration('elsewhere')).toThrow(
    'No currency configuration available for elsewhere',
  )
  expect(getCurrencyConfigForIdSafe('elsewhere/token')).toBeUndefined()

  setEnvValue('CONFIG_OVERRIDES', '{"config_currency_elsewhere":{"status":{"type":"active"}}}')
  expect(getCurrencyConfigForIdSafe('elsewhere/token')?.status.type).toBe('active')
})

test("a family's addresses follow their environment variables", () => {
  setEnv('API_CELO_NODE', 'https://celo.example')
  expect(getCurrencyConfiguration('celo')).toMatchObject({ node: 'https://celo.example' })
})

test('a family reads its configuration only after the app gave the way to it', () => {
  const holder = createCoinConfigHolder<{ id: string }>()
  expect(() => holder.getCoinConfig('near')).toThrow('MissingCoinConfig')
  holder.setCoinConfig(currency => ({ id: String(currency) }))
  expect(holder.getCoinConfig('near')).toEqual({ id: 'near' })
})
