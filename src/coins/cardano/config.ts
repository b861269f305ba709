import {
  activeWithStaking,
  type CurrencyConfig,
  getCurrencyConfiguration,
} from '#core/config/currency-config.ts'

export type CardanoConfig = CurrencyConfig & {
  /** In lovelace. */
  maxFeesWarning: number
  maxFeesError: number
  testnet: boolean
}

const shared = {
  status: activeWithStaking,
  maxFeesWarning: 5_000_000,
  maxFeesError: 10_000_000,
}

/** For the family's descriptor. */
export const cardanoConfigDefaults: Record<string, CardanoConfig> = {
  config_currency_cardano: {
    ...shared,
    name: 'Cardano',
    unit: { name: 'ada', code: 'ADA', magnitude: 6 },
    testnet: false,
  },
  config_currency_cardano_testnet: {
    ...shared,
    name: 'Cardano (Testnet)',
    unit: { name: 'ada', code: 'tADA', magnitude: 6 },
    testnet: true,
  },
}

export const getCardanoConfig = ({ id }: { id: string }): CardanoConfig =>
  getCurrencyConfiguration<CardanoConfig>(id)
