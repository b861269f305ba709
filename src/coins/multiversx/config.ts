import { activeWithStaking } from '#core/config/currency-config.ts'

/** For the family's descriptor. */
export const multiversxConfigDefaults = {
  config_currency_multiversx: {
    status: activeWithStaking,
    name: 'MultiversX',
    unit: { name: 'EGLD', code: 'EGLD', magnitude: 18 },
    apiEndpoint: '',
    delegationApiEndpoint: '',
  },
}
