import { activeWithStaking } from '#core/config/currency-config.ts'

/** For the family's descriptor. */
export const nearConfigDefaults = {
  config_currency_near: {
    status: activeWithStaking,
    name: 'NEAR',
    unit: { name: 'NEAR', code: 'NEAR', magnitude: 24 },
    infra: { API_NEAR_PRIVATE_NODE: '', API_NEARBLOCKS_INDEXER: '' },
  },
}
