import { activeWithStaking, type CurrencyConfig } from '#core/config/currency-config.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'

export type SuiCoinConfig = CurrencyConfig & {
  node: {
    /** Which of the two addresses is asked; both serve the same. */
    transport: 'grpc' | 'graphql'
    grpcUrl: string
    graphqlUrl: string
  }
  /** Address of the validator that the list begins with. */
  preferredValidator?: string
}

export const suiConfigDefaults: { config_currency_sui: SuiCoinConfig } = {
  config_currency_sui: {
    status: activeWithStaking,
    node: { transport: 'grpc', grpcUrl: '', graphqlUrl: '' },
  },
}

export const readSuiConfig = (context: CoinApiContext): Promise<SuiCoinConfig> => context.config()
