import { activeWithStaking } from '#core/config/currency-config.ts'

const shared = {
  status: activeWithStaking,
  /** In lovelace. */
  maxFeesWarning: 5_000_000,
  maxFeesError: 10_000_000,
}

/** For the family's descriptor. */
export const cardanoConfigDefaults = {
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
