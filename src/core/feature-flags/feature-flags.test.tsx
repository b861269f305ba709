// @vitest-environment jsdom
import { readdir } from 'node:fs/promises'
import { join } from 'node:path'
import { configureStore } from '@reduxjs/toolkit'
import { act, render, screen } from '@testing-library/react'
import { Provider } from 'react-redux'
import { expect, test, vi } from 'vitest'
import { defaultFeatureFlags, featureIds, remoteFeatureKey } from './default-feature-flags.ts'
import { featureDefinitions } from './feature-definitions.ts'
import {
  featureFlags,
  getFeature,
  selectFeatureFlag,
  setAllOverrides,
  setFlagSources,
  setOverride,
} from './feature-flags.ts'
import { readFlagValues, resolveFeatureFlag } from './resolve-feature-flag.ts'
import { FeatureToggle } from './use-feature.tsx'

const createStore = () => configureStore({ reducer: { featureFlags: featureFlags.reducer } })
const sources = { overrides: {}, environment: {}, remote: {}, appVersion: '4.26.0', language: 'en' }

test('every built-in flag passes its own schema, under a remote key of its own', () => {
  for (const id of featureIds) {
    expect(featureDefinitions[id].schema.parse(defaultFeatureFlags[id])).toEqual(
      defaultFeatureFlags[id],
    )
  }
  expect(new Set(featureIds.map(remoteFeatureKey)).size).toBe(featureIds.length)
  expect(remoteFeatureKey('zvkMemoTag')).toBe('feature_zvk_memo_tag')
})

test('every coin family has the newer send dialog', async () => {
  const families = await readdir(join(import.meta.dirname, '../../coins'))
  expect(defaultFeatureFlags.newSendFlow.params?.families).toEqual(families.sort())
})

test.each([
  ['>=4.26.0', '4.26.0', true],
  ['>=4.26.0', '4.25.9', false],
  ['^4.0.0 || ^6.0.0', '5.1.0', false],
  ['4.20 - 4.30', '4.30.7', true],
  ['>=4.26.0', '4.27.0-next.1', true],
  ['no range', '4.26.0', false],
])('a flag for versions %s is, in %s, %s', (desktop_version, appVersion, enabled) => {
  const remote = { noah: { enabled: true, desktop_version } }
  const flag = resolveFeatureFlag('noah', { ...sources, remote, appVersion })
  expect(flag.enabled).toBe(enabled)
  expect(Boolean(flag.enabledOverriddenForCurrentVersion)).toBe(!enabled)
})

test.each([
  [{ languages_whitelisted: ['fr', 'de'] }, 'fr', true],
  [{ languages_whitelisted: ['fr', 'de'] }, 'en', false],
  [{ languages_blacklisted: ['en'] }, 'en', false],
  [{ languages_blacklisted: ['en'] }, 'fr', true],
])('a flag with %j is, in %s, %s', (languages, language, enabled) => {
  const remote = { noah: { enabled: true, ...languages } }
  const flag = resolveFeatureFlag('noah', { ...sources, remote, language })
  expect(flag.enabled).toBe(enabled)
  expect(Boolean(flag.enabledOverriddenForCurrentLanguage)).toBe(!enabled)
})

test('override, environment, remote and built-in value decide in this order', () => {
  const store = createStore()
  const flag = () => selectFeatureFlag(store.getState(), 'accountDetail')
  const layer = (name: string) => ({ enabled: true, params: { excludedCurrencyIds: [name] } })

  store.dispatch(setFlagSources({ remote: { accountDetail: layer('remote') } }))
  expect(flag()).toEqual(layer('remote'))
  store.dispatch(setFlagSources({ environment: { accountDetail: layer('environment') } }))
  expect(flag()).toEqual({
    ...layer('environment'),
    overridesRemote: true,
    overriddenByEnv: true,
  })
  // A developer tool writes back what it was shown, markers included.
  store.dispatch(setOverride({ key: 'accountDetail', value: { ...flag(), enabled: false } }))
  expect(flag()).toEqual({ ...layer('environment'), enabled: false, overridesRemote: true })

  store.dispatch(setOverride({ key: 'accountDetail' }))
  expect(flag().overriddenByEnv).toBe(true)
  store.dispatch(setAllOverrides({ noah: { enabled: true } }))
  expect(selectFeatureFlag(store.getState(), 'noah').enabled).toBe(true)
  store.dispatch(setAllOverrides({}))
  store.dispatch(setFlagSources({ environment: {}, remote: {} }))
  expect(store.getState().featureFlags.resolved).toEqual(defaultFeatureFlags)
})

test('values from outside are taken one by one', () => {
  const refused = vi.fn()
  const values = JSON.parse(
    '{"__proto__":{"enabled":true},"noah":1,"releaseTour":{"enabled":true,"params":{"variant":"q9"}},"kfbCard":{"enabled":true,"params":{"later":1}}}',
  )
  expect(readFlagValues(values, refused)).toEqual({
    kfbCard: { enabled: true, params: { later: 1 } },
  })
  expect(refused.mock.calls).toEqual([
    ['__proto__', 'unknown'],
    ['noah', 'invalid'],
    ['releaseTour', 'invalid'],
  ])
  expect(() => getFeature(createStore().getState(), 'toString')).toThrow('toString')
})

test('FeatureToggle follows its flag', () => {
  const store = createStore()
  render(
    <Provider store={store}>
      <FeatureToggle featureId="noah" fallback="off">
        on
      </FeatureToggle>
    </Provider>,
  )
  screen.getByText('off')
  act(() => void store.dispatch(setOverride({ key: 'noah', value: { enabled: true } })))
  screen.getByText('on')
})
