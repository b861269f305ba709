import { activeWithStaking } from '#core/config/currency-config.ts'

/** For the family's descriptor. */
export const casperConfigDefaults = {
  config_currency_casper: {
    status: activeWithStaking,
    name: 'Casper',
    unit: { name: 'CSPR', code: 'CSPR', magnitude: 9 },
    infra: { API_CASPER_NODE_ENDPOINT: '', API_CASPER_INDEXER: '' },
  },
}
