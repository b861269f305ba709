// @vitest-environment jsdom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { CurrencyBridge } from '#core/model/account-bridge.ts'
import type { CoinModuleDescriptor, CoinSetup } from '#core/model/coin-module-descriptor.ts'
import {
  clearBridgeCache,
  getCachedCurrencyIds,
  hydrateCurrency,
  prepareCurrency,
} from './bridge-cache.ts'

const cosmos = getCryptoCurrencyById('cosmos')
const KEY = 'bridgeproxypreload_cosmos'
const bridge = {
  preload: vi.fn(async () => ({ validators: 3 })),
  hydrate: vi.fn(),
  getPreloadStrategy: () => ({ preloadMaxAge: 60_000 }),
} satisfies Partial<CurrencyBridge>

registerCoinModules([
  {
    family: 'cosmos',
    currencyIds: ['cosmos'],
    loadSetup: async () => ({ accountBridge: {}, currencyBridge: bridge }) as unknown as CoinSetup,
  } as Partial<CoinModuleDescriptor> as CoinModuleDescriptor,
])

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

it('loads anew once the data is old, or on request', async () => {
  const loadsAfter = async (milliseconds: number, forceUpdate = false) => {
    vi.advanceTimersByTime(milliseconds)
    expect(await prepareCurrency(cosmos, { forceUpdate })).toEqual({ validators: 3 })
    return bridge.preload.mock.calls.length
  }
  expect(await loadsAfter(0)).toBe(1)
  expect(await loadsAfter(30_000)).toBe(1)
  expect(await loadsAfter(60_000)).toBe(2)
  expect(await loadsAfter(0, true)).toBe(3)
  expect(getCachedCurrencyIds()).toEqual(['cosmos'])
  clearBridgeCache()
  expect(getCachedCurrencyIds()).toEqual([])
})

it('goes on when the storage is full', async () => {
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  expect(await prepareCurrency(cosmos, { forceUpdate: true })).toEqual({ validators: 3 })
})

it.each([
  ['{"validators":1}', { validators: 1 }],
  ['undefined', undefined],
  ['{"validators":', undefined],
])('restores %s', async (stored, data) => {
  vi.spyOn(console, 'error').mockReturnValue()
  localStorage.setItem(KEY, stored)
  expect(await hydrateCurrency(cosmos)).toEqual(data)
  expect(bridge.hydrate).toHaveBeenLastCalledWith(data, cosmos)
})
