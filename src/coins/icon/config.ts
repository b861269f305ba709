import type { CurrencyConfig } from '#core/config/currency-config.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'

export type IconConfig = CurrencyConfig & {
  /** Speaks JSON-RPC, version 3. */
  node: string
  /** Keeps the history. */
  tracker: string
}

/** For the family's descriptor. */
export const iconConfigDefaults: { config_currency_icon: IconConfig } = {
  config_currency_icon: {
    // The network's own end. At noon, so that it is the same day nearly everywhere.
    status: { type: 'will_be_deprecated', deprecated_date: '2026-12-31T12:00:00Z' },
    node: '',
    tracker: '',
  },
}

export const readIconConfig = (context: CoinApiContext): Promise<IconConfig> => context.config()
