import type { CryptoCurrency, Unit } from '#core/currencies/currency.ts'
import { MissingCoinConfig } from '#core/errors/coin-errors.ts'
import { KovaConfig } from './kova-config.ts'

export type CurrencyStatus =
  | { type: 'active'; features?: { id: string; status: string }[] }
  | { type: 'migration'; from: string; to: string; link?: string }
  | { type: 'feature_unavailable'; feature: string; link?: string }
  | { type: 'will_be_deprecated'; deprecated_date: string; link?: string }

export const activeWithStaking: CurrencyStatus = {
  type: 'active',
  features: [
    { id: 'blockchain_txs', status: 'active' },
    { id: 'staking_txs', status: 'active' },
  ],
}

/** What every currency's configuration may hold; the families add their own members. */
export type CurrencyConfig = {
  status: CurrencyStatus
  name?: string
  unit?: Unit
  customBanner?: {
    isDisplay: boolean
    bannerText?: string
    bannerLinkText?: string
    bannerLink?: string
  }
  disableDelegation?: boolean
}

export function getCurrencyConfiguration<Config extends CurrencyConfig = CurrencyConfig>(
  currencyId: string,
): Config {
  const config = KovaConfig.getValueByKey<Config>(`config_currency_${currencyId}`)
  if (!config) throw new Error(`No currency configuration available for ${currencyId}`)
  return config
}

/** Also takes a token's id, which starts with the id of its currency. */
export function getCurrencyConfigForIdSafe<Config extends CurrencyConfig = CurrencyConfig>(
  id: string | undefined,
): Config | undefined {
  if (!id) return undefined
  try {
    return getCurrencyConfiguration<Config>(id.split('/')[0] ?? id)
  } catch (error) {
    console.warn(error)
    return undefined
  }
}

export type CoinConfigHolder<Config> = {
  setCoinConfig(getter: (currency: CryptoCurrency | string) => Config): void
  getCoinConfig(currency: CryptoCurrency | string): Config
}

/** Where a family keeps the way to its configuration, so that it can run without the app's. */
export function createCoinConfigHolder<Config = CurrencyConfig>(): CoinConfigHolder<Config> {
  let getConfig: ((currency: CryptoCurrency | string) => Config) | undefined
  return {
    setCoinConfig(getter) {
      getConfig = getter
    },
    getCoinConfig(currency) {
      if (!getConfig) throw new MissingCoinConfig()
      return getConfig(currency)
    },
  }
}
