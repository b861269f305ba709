import { type CurrencyConfig, getCurrencyConfiguration } from '#core/config/currency-config.ts'
import { ServiceNotConfigured } from '#core/network/service-address.ts'
import { createExplorer, type Explorer } from './explorer.ts'

/** What the family reads of a currency's configuration. */
export type BitcoinCurrencyConfig = CurrencyConfig & {
  explorer?: { url: string; batchSize?: number }
  /** The currency's name at the explorer, where it has another one. */
  explorerId?: string
  fees?: { rbfMinBumpRatio?: number }
}

const DEFAULT_BATCH_SIZE = 1000

const explorers = new Map<string, Explorer>()

/**
 * The explorer of a currency as it is configured now. While the configuration stays, so does the
 * client, with the transactions that it keeps.
 */
export function getExplorer(currencyId: string): Explorer {
  const { explorer, explorerId = currencyId } =
    getCurrencyConfiguration<BitcoinCurrencyConfig>(currencyId)
  if (!explorer?.url) throw new ServiceNotConfigured(`no explorer is configured for ${currencyId}`)
  const options = {
    baseUrl: `${explorer.url}/blockchain/v4/${explorerId}`,
    batchSize: explorer.batchSize ?? DEFAULT_BATCH_SIZE,
  }
  const known = explorers.get(currencyId)
  if (known?.baseUrl === options.baseUrl && known.batchSize === options.batchSize) return known
  const created = createExplorer(options)
  explorers.set(currencyId, created)
  return created
}
