import type { ZcashEndpoint } from '#bridge-scripts/zcash-messages.ts'
import type { BitcoinCurrencyConfig } from '#coins/bitcoin/node/currency-explorer.ts'
import { getCurrencyConfiguration } from '#core/config/currency-config.ts'
import { ServiceNotConfigured } from '#core/network/service-address.ts'
import { getZcashNetwork } from './network.ts'

export type ZcashCurrencyConfig = BitcoinCurrencyConfig & {
  /** The indexer of the private side, which only the native library reaches. */
  zaino?: { url?: string }
  /** From when on the network asks for less. Null where it never does. */
  zip2009?: { mainnetHeight?: number | null }
}

export const getZcashConfig = (currencyId: string) =>
  getCurrencyConfiguration<ZcashCurrencyConfig>(currencyId)

export function findIndexer(currencyId: string): ZcashEndpoint | undefined {
  const { zaino } = getZcashConfig(currencyId)
  return zaino?.url ? { grpcUrl: zaino.url, network: getZcashNetwork(currencyId) } : undefined
}

export function getIndexer(currencyId: string): ZcashEndpoint {
  const endpoint = findIndexer(currencyId)
  if (!endpoint) throw new ServiceNotConfigured(`no Zcash indexer is configured for ${currencyId}`)
  return endpoint
}

/** For logs: a path or a query may hold a key. */
export function endpointOrigin(url: string): string {
  return URL.canParse(url) ? new URL(url).origin : '[unparsable endpoint]'
}
