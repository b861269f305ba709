import { activeWithStaking, type CurrencyConfig } from '#core/config/currency-config.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'

export type NearCoinConfig = CurrencyConfig & {
  infra: {
    /** Speaks JSON-RPC. */
    API_NEAR_PRIVATE_NODE: string
    /** Keeps the history and knows the staking pools. */
    API_NEARBLOCKS_INDEXER: string
  }
  /** The account of the staking pool that the list begins with. */
  preferredValidator?: string
}

export const readNearConfig = (context: CoinApiContext): Promise<NearCoinConfig> => context.config()

/** For the family's descriptor. */
export const nearConfigDefaults: { config_currency_near: NearCoinConfig } = {
  config_currency_near: {
    status: activeWithStaking,
    name: 'NEAR',
    unit: { name: 'NEAR', code: 'NEAR', magnitude: 24 },
    infra: { API_NEAR_PRIVATE_NODE: '', API_NEARBLOCKS_INDEXER: '' },
  },
}
