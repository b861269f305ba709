import { activeWithStaking } from '#core/config/currency-config.ts'
import { getEnv } from '#core/env/env.ts'

/** For the family's descriptor. */
export const celoConfigDefaults = {
  get config_currency_celo() {
    const node = getEnv('API_CELO_NODE')
    return {
      status: activeWithStaking,
      chainId: 42220,
      name: 'Celo',
      unit: { name: 'CELO', code: 'CELO', magnitude: 18 },
      node: { type: 'external', uri: node && `${node}/archive` },
      explorer: { type: 'etherscan', uri: '' },
      multicall: '0xcA11bde05977b3631167028862bE2a173976CA11',
      // CELO also answers as a token.
      nativeContracts: ['0x471EcE3750Da237f93B8E339c536989b8978a438'],
    }
  },
}
