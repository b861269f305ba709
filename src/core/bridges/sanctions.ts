import { z } from 'zod'
import { createAsyncCache } from '#core/async/async-cache.ts'
import { type CurrencyConfig, getCurrencyConfigForIdSafe } from '#core/config/currency-config.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { getEnv } from '#core/env/env.ts'
import { network } from '#core/network/network.ts'
import { ServiceNotConfigured } from '#core/network/service-address.ts'

const LIST_LIFETIME = 15 * 60 * 1000

type ScreenedCurrencyConfig = CurrencyConfig & { checkSanctionedAddress?: boolean }

/** Rejects when the list cannot be read: an address that nobody checked is not a good one. */
export async function isAddressSanctioned(
  currency: CryptoCurrency,
  address: string,
): Promise<boolean> {
  const config = getCurrencyConfigForIdSafe<ScreenedCurrencyConfig>(currency.id)
  if (!config?.checkSanctionedAddress) return false
  const list = await loadSanctionedAddresses(getEnv('SANCTIONED_ADDRESSES_URL'))
  return list.has(address.toLowerCase())
}

const loadSanctionedAddresses = createAsyncCache(
  async (url: string) => {
    if (!url) throw new ServiceNotConfigured('no list of sanctioned addresses is configured')
    const { data } = await network({ url })
    const list = z.array(z.string()).parse(data)
    // Some chains write one address with letters of either case.
    return new Set(list.map(one => one.toLowerCase()))
  },
  url => url,
  { ttl: LIST_LIFETIME },
)
