import { activeWithStaking, type CurrencyConfig } from '#core/config/currency-config.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'

export type MinaConfig = CurrencyConfig & {
  infra: {
    /** Speaks Rosetta: balances, history and payments. */
    API_MINA_ROSETTA_NODE: string
    /** The GraphQL address of a node, which knows to whom an account delegates. */
    API_MINA_GRAPHQL_NODE: string
    /** Lists those who produce blocks. */
    API_MINA_VALIDATORS: string
  }
}

export const readMinaInfra = async (context: CoinApiContext): Promise<MinaConfig['infra']> =>
  (await context.config()).infra

/** In bytes. */
export const MINA_MEMO_MAX_LENGTH = 32

/** For the family's descriptor. */
export const minaConfigDefaults: { config_currency_mina: MinaConfig } = {
  config_currency_mina: {
    status: activeWithStaking,
    name: 'Mina',
    unit: { name: 'MINA', code: 'MINA', magnitude: 9 },
    infra: { API_MINA_ROSETTA_NODE: '', API_MINA_GRAPHQL_NODE: '', API_MINA_VALIDATORS: '' },
  },
}
