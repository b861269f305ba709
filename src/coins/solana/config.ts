import { activeWithStaking } from '#core/config/currency-config.ts'
import { getEnv } from '#core/env/env.ts'

const shared = { status: activeWithStaking, token2022Enabled: false }

/** Read late, since the environment may still change. */
export const solanaConfigDefaults = {
  get config_currency_solana() {
    return { ...shared, validatorsUrl: getEnv('SOLANA_VALIDATORS_APP_BASE_URL') }
  },
  config_currency_solana_testnet: shared,
  config_currency_solana_devnet: shared,
}
