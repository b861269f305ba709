import { activeWithStaking, type CurrencyConfig } from '#core/config/currency-config.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'

export type MultiversxCoinConfig = CurrencyConfig & {
  /** Knows accounts, their history and their stakes. */
  apiEndpoint: string
  /** Lists the staking providers. */
  delegationApiEndpoint: string
  /** The contract of the provider that the list begins with. */
  preferredValidator?: string
}

export const readMultiversxConfig = (context: CoinApiContext): Promise<MultiversxCoinConfig> =>
  context.config()

/** For the family's descriptor. */
export const multiversxConfigDefaults: { config_currency_multiversx: MultiversxCoinConfig } = {
  config_currency_multiversx: {
    status: activeWithStaking,
    name: 'MultiversX',
    unit: { name: 'EGLD', code: 'EGLD', magnitude: 18 },
    apiEndpoint: '',
    delegationApiEndpoint: '',
  },
}
