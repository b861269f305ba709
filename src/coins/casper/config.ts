import { activeWithStaking, type CurrencyConfig } from '#core/config/currency-config.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'

export type CasperConfig = CurrencyConfig & {
  infra: {
    /** Speaks JSON-RPC. */
    API_CASPER_NODE_ENDPOINT: string
    /** Keeps the history. */
    API_CASPER_INDEXER: string
  }
}

export const readCasperInfra = async (context: CoinApiContext): Promise<CasperConfig['infra']> =>
  (await context.config()).infra

/** Milliseconds in which a payment must reach a block. */
export const CASPER_DEFAULT_TTL = 30 * 60 * 1000

/** The chain has 8 bytes for it, and the largest number means none. */
export const LARGEST_TRANSFER_ID = String(2n ** 64n - 2n)

/** For the family's descriptor. */
export const casperConfigDefaults: { config_currency_casper: CasperConfig } = {
  config_currency_casper: {
    status: activeWithStaking,
    name: 'Casper',
    unit: { name: 'CSPR', code: 'CSPR', magnitude: 9 },
    infra: { API_CASPER_NODE_ENDPOINT: '', API_CASPER_INDEXER: '' },
  },
}
