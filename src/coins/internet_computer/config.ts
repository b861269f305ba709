import { activeWithStaking, type CurrencyConfig } from '#core/config/currency-config.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'

export type IcpCoinConfig = CurrencyConfig & {
  /** A gateway to the network's nodes. */
  node: string
  /** Proves what the nodes tell, in hexadecimal. The published one where none is set. */
  rootKey?: string
}

export const readIcpConfig = (context: CoinApiContext): Promise<IcpCoinConfig> => context.config()

/** For the family's descriptor. */
export const icpConfigDefaults: { config_currency_internet_computer: IcpCoinConfig } = {
  config_currency_internet_computer: { status: activeWithStaking, node: '' },
}
