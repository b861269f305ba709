import { type CachedFunction, createAsyncCache } from '#core/async/async-cache.ts'
import { getCurrencyBridge } from '#core/bridges/bridge-lookup.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { log } from '#core/log/log.ts'

const PREFIX = 'bridgeproxypreload'
const DEFAULT_MAX_AGE = 5 * 60_000

type Storage = {
  saveData(currency: CryptoCurrency, data: unknown): void | Promise<void>
  getData(currency: CryptoCurrency): unknown
}

/**
 * What a family loads once for all accounts of a currency, such as lists of validators. It is kept
 * between runs, so that accounts show before it has been loaded anew.
 */
export function createBridgeCache({ saveData, getData }: Storage) {
  const preloads = new Map<string, CachedFunction<[], unknown>>()

  async function preload(currency: CryptoCurrency): Promise<unknown> {
    const bridge = await getCurrencyBridge(currency)
    const data = await bridge.preload?.(currency)
    if (data === undefined || data === null) return undefined
    bridge.hydrate?.(data, currency)
    await saveData(currency, data)
    return data
  }

  return {
    /** Brings it up to date, unless it is still fresh. */
    async prepareCurrency(
      currency: CryptoCurrency,
      { forceUpdate = false }: { forceUpdate?: boolean } = {},
    ): Promise<unknown> {
      const known = preloads.get(currency.id)
      if (known) return forceUpdate ? known.force() : known()
      const bridge = await getCurrencyBridge(currency)
      const ttl = bridge.getPreloadStrategy?.(currency)?.preloadMaxAge ?? DEFAULT_MAX_AGE
      // Another call may have come first while the bridge loaded.
      const cache =
        preloads.get(currency.id) ?? createAsyncCache(() => preload(currency), undefined, { ttl })
      preloads.set(currency.id, cache)
      return forceUpdate ? cache.force() : cache()
    },

    /** Restores it as it was kept. */
    async hydrateCurrency(currency: CryptoCurrency): Promise<unknown> {
      const data = await getData(currency)
      const bridge = await getCurrencyBridge(currency)
      bridge.hydrate?.(data, currency)
      return data
    },
  }
}

export const { prepareCurrency, hydrateCurrency } = createBridgeCache({
  saveData({ id }, data) {
    try {
      localStorage.setItem(`${PREFIX}_${id}`, JSON.stringify(data))
    } catch (error) {
      // A full storage costs the next start some time; the sync must go on.
      log('bridge/cache', `failure to keep the cache of ${id}`, error)
    }
  },

  getData({ id }) {
    const text = localStorage.getItem(`${PREFIX}_${id}`)
    if (!text || text === 'undefined') return undefined
    try {
      return JSON.parse(text)
    } catch (error) {
      log('bridge/cache', `failure to retrieve cache ${error}`)
      appLogger.error('failure to retrieve cache', { currencyId: id }, error)
      return undefined
    }
  },
})

export function clearBridgeCache(): void {
  for (const key of listKeys()) localStorage.removeItem(key)
}

export function getCachedCurrencyIds(): string[] {
  return listKeys().map(key => key.slice(PREFIX.length + 1))
}

function listKeys(): string[] {
  return Object.keys(localStorage).filter(key => key.startsWith(PREFIX))
}
