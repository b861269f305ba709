// @vitest-environment jsdom
import { expect, it, vi } from 'vitest'
import { setEnv } from '#core/env/env.ts'
import { startFakeMainProcess } from '#tests/fake-main-process.ts'
import { assertOsSupported, getOsSupport } from './os-support.ts'
import { getStoreValue, resetStoreValues, setStoreValue } from './store-values.ts'
import { getWindowBridge } from './window-bridge.ts'

it.each([
  [undefined, 'window.zvk is missing'],
  [{ version: 7 }, 'bridge is v7, renderer expects v8'],
  [{ version: 8 }, 'bootstrap is vundefined, renderer expects v2'],
  [{ version: 8, bootstrap: { version: 1 } }, 'bootstrap is v1, renderer expects v2'],
])('refuses a main process that does not match: %o', (bridge, message) => {
  vi.stubGlobal('window', { zvk: bridge })
  expect(getWindowBridge).toThrow(message)
  vi.unstubAllGlobals()
})

it('reads its own writes, and leaves alone what leads out of plain data', async () => {
  const set = vi.fn()
  startFakeMainProcess(
    { 'zvk-store:set': set },
    { store: { 'app-STATE': 'done', 'app-COUNT': 0, 'app-a': { b: 'nested' } } },
  )
  expect(getStoreValue('STATE', 'app')).toBe('done')
  expect(getStoreValue('COUNT', 'app')).toBeUndefined()
  expect(getStoreValue('a.b', 'app')).toBe('nested')
  expect(getStoreValue('a\\.b', 'app')).toBeUndefined()

  await setStoreValue('a\\.b', 'flat', 'app')
  await setStoreValue('x.__proto__.y', 'polluted', 'app')
  expect(getStoreValue('a\\.b', 'app')).toBe('flat')
  expect(getStoreValue('a.b', 'app')).toBe('nested')
  expect({}).not.toHaveProperty('y')
  expect(set.mock.calls).toEqual([
    ['app-a\\.b', 'flat'],
    ['app-x.__proto__.y', 'polluted'],
  ])

  await resetStoreValues()
  expect(getStoreValue('STATE', 'app')).toBeUndefined()
})

it.each([
  ['Windows_NT@6.1.7601', false],
  ['Windows_NT@10.0.19045', true],
  ['Darwin@17.7.0', false],
  ['Linux@2.6.0', true],
])('on %s, the wallet runs: %s', (system, isSupported) => {
  setEnv('MOCK_OS_VERSION', system)
  expect(getOsSupport().supported).toBe(isSupported)
  if (!isSupported) expect(assertOsSupported).toThrow('Your Operating System version')
  setEnv('MOCK_OS_VERSION', '')
})
