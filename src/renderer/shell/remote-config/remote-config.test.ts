import { afterEach, expect, it, vi } from 'vitest'
import { getTestedTexts } from '#core/config/copy-tests.ts'
import { KovaConfig } from '#core/config/kova-config.ts'
import { setEnv } from '#core/env/env.ts'
import { selectFeatureFlag } from '#core/feature-flags/feature-flags.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import {
  coinConfigOverridesSelector,
  parseCoinConfigOverrides,
  setCoinConfigOverride,
} from './coin-config-overrides.slice.ts'
import type { RemoteConfigService, RemoteValue } from './remote-config-service.ts'
import { RemoteConfigValueReader } from './remote-config-value-reader.ts'
import { startRemoteConfig } from './start-remote-config.ts'
import { toCryptoAssetsStoreError } from './tokens-data-source.ts'

afterEach(() => vi.restoreAllMocks())

function makeValue(text: string | undefined): RemoteValue {
  return {
    getSource: () => (text === undefined ? 'static' : 'remote'),
    asString: () => text ?? '',
    asNumber: () => Number(text),
    asBoolean: () => text === 'true',
  }
}

it.each([
  ['boolean', undefined, undefined],
  ['boolean', 'true', true],
  ['number', '7', 7],
  ['string', '7', '7'],
  ['object', '{"a":1}', { a: 1 }],
  ['object', '', undefined],
  ['object', '{', undefined],
] as const)('a %s that is %j remotely reads as %j', (type, text, expected) => {
  const logged = vi.spyOn(console, 'error').mockReturnValue()
  const reader = new RemoteConfigValueReader({ getValue: () => makeValue(text) })
  expect(reader.getValueByKey('key', { type })).toEqual(expected)
  expect(logged).toHaveBeenCalledTimes(text === '{' ? 1 : 0)
})

it('starts with what was fetched before, and takes over what arrives', async () => {
  const values: Record<string, string> = { feature_noah: '{"enabled":true}' }
  let arrive = () => {}
  const service: RemoteConfigService = {
    getValue: key => makeValue(values[key]),
    getAll: () => Object.fromEntries(Object.entries(values).map(([k, v]) => [k, makeValue(v)])),
    activate: async () => true,
    fetch: () =>
      new Promise(resolve => {
        arrive = resolve
      }),
  }
  setEnv('FEATURE_FLAGS', { zvnContacts: { enabled: true }, nonsense: 1 })
  vi.spyOn(console, 'warn').mockReturnValue()
  const store = createStore()
  const isOn = (id: 'noah' | 'zvnContacts') => selectFeatureFlag(store.getState(), id).enabled
  await startRemoteConfig(store, async () => service)
  expect([isOn('noah'), isOn('zvnContacts')]).toEqual([true, true])

  values.feature_noah = '{"enabled":false}'
  values.feature_copy_swap = '{"enabled":true,"copy":{"swap.cta":"Exchange"}}'
  values.config_currency_near = '{"name":"Nearer"}'
  arrive()
  await vi.waitFor(() => expect(isOn('noah')).toBe(false))
  expect(getTestedTexts()).toEqual({ 'swap.cta': 'Exchange' })
  const readName = () => KovaConfig.getValueByKey<{ name: string }>('config_currency_near')?.name
  expect(readName()).toBe('Nearer')
  store.dispatch(setCoinConfigOverride({ key: 'config_currency_near', value: { name: 'Own' } }))
  await vi.waitFor(() => expect(readName()).toBe('Own'))
})

it('starts without the service', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  await startRemoteConfig(createStore(), () => Promise.reject(new Error('no database')))
})

it.each([
  [{ status: 404 }, 'TalisoAPI4xx', ''],
  [{ status: 503 }, 'TalisoAPI5xx', ''],
  [{ status: 302 }, 'NetworkDown', ''],
  [{ status: 'FETCH_ERROR', error: 'x' }, 'NetworkDown', ''],
  [{ status: 'TIMEOUT_ERROR', error: 'Timed out' }, 'NetworkDown', 'Timed out'],
  [{ status: 'CUSTOM_ERROR', error: {} }, 'Error', 'Unknown custom_error error'],
  [{ status: 'NOT_CONFIGURED', error: 'no address' }, 'ServiceNotConfigured', 'no address'],
  [{ status: 'PARSING_ERROR' }, 'Error', 'PARSING_ERROR'],
  [{}, 'Error', 'Unknown crypto-assets store error'],
])('a token request that fails with %j throws %s', (failure, name, message) => {
  const error = toCryptoAssetsStoreError(failure)
  expect(error.name).toBe(name)
  if (message) expect(error.message).toBe(message)
})

it('keeps overrides away from the keys that every object has', () => {
  const store = createStore()
  for (const key of ['constructor', '__proto__', 'coin'])
    store.dispatch(setCoinConfigOverride({ key, value: { a: 1 } }))
  expect(Object.entries(coinConfigOverridesSelector(store.getState()))).toEqual([
    ['coin', { a: 1 }],
  ])
  store.dispatch(setCoinConfigOverride({ key: 'coin' }))
  expect(coinConfigOverridesSelector(store.getState())).toEqual({})

  expect(parseCoinConfigOverrides(JSON.parse('{"__proto__":{"a":1},"b":2}'))).toEqual({ b: 2 })
  expect([[], new Date(), 'text', null].map(parseCoinConfigOverrides)).toEqual([
    null,
    null,
    null,
    null,
  ])
})
