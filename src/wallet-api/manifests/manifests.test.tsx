// @vitest-environment jsdom
import { act, renderHook, waitFor } from '@testing-library/react'
import { HttpResponse, http } from 'msw'
import { setupServer } from 'msw/node'
import { type ReactNode, useState } from 'react'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { setEnv } from '#core/env/env.ts'
import { testManifest } from '../testing/test-manifest.ts'
import {
  type AppInputs,
  applyCustomDappUrl,
  buildAppUrlWithParams,
  isDappManifest,
} from './app-url.ts'
import { DEFAULT_DISCOVER_STATE, type DiscoverState } from './discover-state.ts'
import { LocalKovaAppProvider, useLocalKovaAppContext } from './local-manifests.tsx'
import { usePolledValue } from './polled-value.ts'
import {
  fetchRampCatalog,
  RampCatalogProvider,
  useRampCatalogCurrencies,
} from './ramp-catalogue.tsx'
import { RemoteKovaAppProvider, useRemoteKovaAppContext } from './remote-manifests.tsx'
import { useKovaAppManifest } from './use-kova-app-manifest.ts'
import { useManifestCategories } from './use-manifest-categories.ts'

const { domains: _, ...boundless } = testManifest
const debugApp = { ...testManifest, id: 'debug-app', branch: 'debug', newerThanTheWallet: true }
let isListed = true
let isSellingBack = false

const server = setupServer(
  http.get('https://apps.test/list', () =>
    HttpResponse.json(isListed ? [testManifest, debugApp, { ...boundless, id: 'odd-app' }] : {}),
  ),
  http.get('https://buy.test/provider/currencies', () =>
    HttpResponse.json({ onRamp: { a: ['bitcoin', 'ethereum'], b: ['bitcoin'], c: null } }),
  ),
  http.get('https://sell.test/provider/currencies', () =>
    isSellingBack ? HttpResponse.json({ a: ['bitcoin'] }) : new HttpResponse(null, { status: 400 }),
  ),
)
beforeAll(() => {
  setEnv('KOVA_MANIFEST_API', 'https://apps.test/list')
  setEnv('BUY_API_BASE', 'https://buy.test')
  setEnv('SELL_API_BASE', 'https://sell.test')
  server.listen({ onUnhandledRequest: 'error' })
})
afterAll(() => server.close())

test.each<[object, AppInputs, string]>([
  [{}, { a: [1, 2], b: 'x' }, 'https://app.test/start?c=3&a=1&a=2&b=x'],
  [{ dappUrl: 'https://dapp.test/' }, {}, 'https://dapp.test/'],
  [{ dappUrl: 'no address' }, {}, 'https://app.test/start?c=3'],
  // A frame would run it with the wallet's rights.
  [{ dappUrl: 'javascript:alert(1)' }, {}, 'https://app.test/start?c=3'],
])('with %j and %j the app opens at %s', (params, inputs, expected) => {
  const manifest = { url: 'https://app.test/start?c=3', params: { ...params } }
  expect(buildAppUrlWithParams(manifest, inputs)).toBe(expected)
})

test.each([
  ['https://app.test/deep?x=1', 'https://app.test/deep?x=1'],
  ['https://evil.test/', 'https://app.test/start'],
  ['javascript:alert(1)', 'https://app.test/start'],
  [undefined, 'https://app.test/start'],
])('an address from outside, %s, opens %s', (customUrl, expected) => {
  expect(buildAppUrlWithParams(applyCustomDappUrl(testManifest, customUrl))).toBe(expected)
})

test('a dapp has a section for it and speaks the second version', () => {
  const dapp = { provider: 'evm' as const, networks: [], pelloApp: 'Ethereum' }
  expect(isDappManifest({ dapp, apiVersion: '^2.0.0' })).toBe(true)
  expect(isDappManifest({ dapp, apiVersion: '^1.0.0' })).toBe(false)
  expect(isDappManifest({ apiVersion: '^2.0.0' })).toBe(false)
})

test('apps that the user added go before those of the catalogue', async () => {
  const wrapper = ({ children }: { children: ReactNode }) => {
    const [state, setState] = useState<DiscoverState>(DEFAULT_DISCOVER_STATE)
    const parameters = {
      ...({ platform: 'desktop', allowDebugApps: false, allowExperimentalApps: false } as const),
      zvxVersion: '1.0.0',
      lang: 'en',
    }
    return (
      <RemoteKovaAppProvider
        {...{ parameters, updateFrequency: 1e6, provider: 'production', setProvider() {} }}
      >
        <LocalKovaAppProvider db={[state.localKovaApp, setState]}>{children}</LocalKovaAppProvider>
      </RemoteKovaAppProvider>
    )
  }
  const { result } = renderHook(
    () => ({
      manifest: useKovaAppManifest('test-app'),
      remote: useRemoteKovaAppContext(),
      local: useLocalKovaAppContext(),
    }),
    { wrapper },
  )
  await waitFor(() => expect(result.current.manifest?.name).toBe('Test app'))
  const { value } = result.current.remote.state
  expect([...(value?.kovaAppById.keys() ?? [])]).toEqual(['test-app', 'debug-app'])
  expect([...(value?.kovaAppFilteredById.keys() ?? [])]).toEqual(['test-app'])

  act(() => {
    const { addLocalManifest } = result.current.local
    addLocalManifest({ ...testManifest, name: 'Mine' })
    addLocalManifest({ ...testManifest, id: 'other' })
    addLocalManifest({ ...testManifest, name: 'Mine, newer' })
  })
  expect(result.current.manifest?.name).toBe('Mine, newer')
  expect(result.current.local.state.map(({ id }) => id)).toEqual(['other', 'test-app'])
  act(() => result.current.local.removeLocalManifestById('test-app'))
  expect(result.current.manifest?.name).toBe('Test app')

  isListed = false
  await act(() => result.current.remote.updateManifests())
  expect(result.current.remote.state.error?.message).toBe('Response is not an Array')
  expect(result.current.manifest?.name).toBe('Test app')
})

test('what can be bought is known when what can be sold is not, which is asked again soon', async () => {
  const wrapper = ({ children }: { children: ReactNode }) => (
    <RampCatalogProvider updateFrequency={1e6}>{children}</RampCatalogProvider>
  )
  const { result } = renderHook(useRampCatalogCurrencies, { wrapper })
  expect(result.current.isCurrencyAvailable('bitcoin', 'onRamp')).toBe(false)
  await waitFor(() => expect(result.current.isCurrencyAvailable('bitcoin', 'onRamp')).toBe(true))
  expect(result.current.getSupportedCryptoCurrencyIds('onRamp')).toEqual(['bitcoin', 'ethereum'])
  expect(result.current.getSupportedCryptoCurrencyIds('offRamp')).toBeNull()

  isSellingBack = true
  act(() => void dispatchEvent(new Event('online')))
  await waitFor(() => expect(result.current.isCurrencyAvailable('bitcoin', 'offRamp')).toBe(true))
  isSellingBack = false
  setEnv('BUY_API_BASE', '')
  await expect(fetchRampCatalog()).rejects.toThrow('from both buy and sell APIs')
})

test('what could not be read is read again soon, and as soon as the computer is online', async () => {
  vi.useFakeTimers()
  try {
    const read = vi.fn().mockRejectedValue(new Error('unreachable'))
    const { result } = renderHook(() => usePolledValue(read, 1e6))
    await act(async () => {}) // the first answer
    await act(() => vi.advanceTimersByTimeAsync(60_000))
    expect(read).toHaveBeenCalledTimes(2)

    read.mockResolvedValue('there')
    await act(async () => void dispatchEvent(new Event('online')))
    expect(result.current[0]).toEqual({ isLoading: false, value: 'there', error: undefined })
    await act(() => vi.advanceTimersByTimeAsync(120_000))
    expect(read).toHaveBeenCalledTimes(3)
  } finally {
    vi.useRealTimers()
  }
})

test('categories come in the order in which they appear', () => {
  const swap = { ...testManifest, categories: ['swap', 'constructor'] }
  const manifests = [swap, testManifest]
  const { result } = renderHook(() => useManifestCategories(manifests))
  expect(result.current.categories).toEqual(['all', 'swap', 'constructor', 'tools'])
  expect(result.current.manifestsByCategories.get('constructor')).toEqual([swap])
  act(() => result.current.setSelected('swap'))
  act(() => result.current.reset())
  expect(result.current.selected).toBe('all')
})
