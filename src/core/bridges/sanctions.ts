import { z } from 'zod'
import { createAsyncCache } from '#core/async/async-cache.ts'
import { KovaConfig } from '#core/config/kova-config.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { getEnv } from '#core/env/env.ts'
import { network } from '#core/network/network.ts'
import { ServiceNotConfigured } from '#core/network/service-address.ts'

const LIST_LIFETIME = 15 * 60 * 1000

type ScreeningConfig = { checkSanctionedAddress?: boolean }

/** Rejects when the list cannot be read: an address that nobody checked is not a good one. */
export async function isAddressSanctioned(
  currency: CryptoCurrency,
  address: string,
): Promise<boolean> {
  const config = KovaConfig.getValueByKey<ScreeningConfig>(`config_currency_${currency.id}`)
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
