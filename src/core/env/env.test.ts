import { afterEach, expect, test, vi } from 'vitest'
import {
  type EnvName,
  getAllEnvs,
  getEnv,
  getEnvDefault,
  isEnvDefault,
  setEnv,
  setEnvValue,
  subscribeEnvChanges,
} from './env.ts'

afterEach(() => {
  const defaults = Object.keys(getAllEnvs()) as EnvName[]
  for (const name of defaults) setEnv(name, getEnvDefault(name))
  vi.restoreAllMocks()
})

test.each<[EnvName, unknown, unknown]>([
  ['DISABLE_TRANSACTION_BROADCAST', 'yes', true],
  ['DISABLE_TRANSACTION_BROADCAST', '1', true],
  ['DISABLE_TRANSACTION_BROADCAST', 'False', false],
  ['DISABLE_TRANSACTION_BROADCAST', '0', false],
  ['EXPORT_MAX_LOGS', ' 20 ', 20],
  ['COSMOS_GAS_AMPLIFIER', '1.75', 1.75],
  ['API_STACKS_NETWORK', 'testnet', 'testnet'],
  ['CAL_SERVICE_URL', 'https://cal.test/list/ ', 'https://cal.test/list'],
  [
    'CONFIG_OVERRIDES',
    '{"config_currency_tron":{"explorer":{}}}',
    { config_currency_tron: { explorer: {} } },
  ],
])('%s reads %j as %j', (name, raw, value) => {
  expect(setEnvValue(name, raw)).toBe(true)
  expect(getEnv(name)).toEqual(value)
})

test.each<[EnvName, unknown]>([
  ['EXPORT_MAX_LOGS', ''],
  ['EXPORT_MAX_LOGS', '12 logs'],
  ['EXPORT_MAX_LOGS', '1.5'],
  ['COSMOS_GAS_AMPLIFIER', 'Infinity'],
  ['DISABLE_TRANSACTION_BROADCAST', null],
  ['CONFIG_OVERRIDES', '{"half":'],
  ['CONFIG_OVERRIDES', '[]'],
  ['CAL_SERVICE_URL', 'cal.test:8080'],
])('%s refuses %j and keeps its value', (name, raw) => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  const before = getEnv(name)
  expect(setEnvValue(name, raw)).toBe(false)
  expect(getEnv(name)).toBe(before)
  expect(warn).toHaveBeenCalledWith(`Invalid ENV value for ${name}`)
})

test('a name outside the registry cannot be read or set', () => {
  expect(() => getEnv('PATH' as EnvName)).toThrow('PATH')
  expect(() => getEnv('toString' as EnvName)).toThrow('toString')
  expect(setEnvValue('PATH', '/bin')).toBe(false)
})

test('listeners hear of changes only, and one that throws does not stop the others', () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const heard = vi.fn()
  const broken = subscribeEnvChanges(() => {
    throw new Error('broken listener')
  })
  const subscription = subscribeEnvChanges(heard)
  setEnv('FORCE_PROVIDER', 1)
  setEnv('FORCE_PROVIDER', 4)
  expect(heard.mock.calls).toEqual([[{ name: 'FORCE_PROVIDER', value: 4, oldValue: 1 }]])
  expect(isEnvDefault('FORCE_PROVIDER')).toBe(false)
  subscription.unsubscribe()
  broken.unsubscribe()
  setEnv('FORCE_PROVIDER', 1)
  expect(heard).toHaveBeenCalledTimes(1)
})
