import { getEnv } from '#core/env/env.ts'
import type { ConfigDefinition } from '../config-definition.ts'
import type { CurrencyConfig } from '../currency-config.ts'

const active: CurrencyConfig['status'] = { type: 'active' }

const activeWithStaking: CurrencyConfig['status'] = {
  type: 'active',
  features: [
    { id: 'blockchain_txs', status: 'active' },
    { id: 'staking_txs', status: 'active' },
  ],
}

/** Currencies whose chain families read more than an address from the configuration. */
export const currencyConfigDefaults = {
  config_currency_aleo: currency('Aleo', () => ({
    ...aleo,
    name: 'Aleo',
    networkType: 'mainnet',
    defaultValidator: 'aleo1q3vx8pet0h7739hx5xlekfxh9kus6qdlxhx9qdkxhh9rnva8q5gsskve3t',
    apiUrls: { node: getEnv('ALEO_NODE_ENDPOINT'), sdk: getEnv('ALEO_MAINNET_SDK_ENDPOINT') },
  })),
  config_currency_aleo_testnet: currency('Aleo (Testnet)', () => ({
    ...aleo,
    name: 'Aleo (Testnet)',
    networkType: 'testnet',
    defaultValidator: 'aleo1l7avejc23yv6e8nx4udjwz89dw6mg95dzsp936hf77yuhnjywv9syl0ywc',
    apiUrls: { node: getEnv('ALEO_NODE_ENDPOINT'), sdk: getEnv('ALEO_TESTNET_SDK_ENDPOINT') },
  })),
  config_currency_cardano: currency('Cardano', () => ({
    ...cardano,
    name: 'Cardano',
    unit: { name: 'ada', code: 'ADA', magnitude: 6 },
    testnet: false,
  })),
  config_currency_cardano_testnet: currency('Cardano (Testnet)', () => ({
    ...cardano,
    name: 'Cardano (Testnet)',
    unit: { name: 'ada', code: 'tADA', magnitude: 6 },
    testnet: true,
  })),
  config_currency_casper: currency('Casper', () => ({
    status: activeWithStaking,
    name: 'Casper',
    unit: { name: 'CSPR', code: 'CSPR', magnitude: 9 },
    infra: { API_CASPER_NODE_ENDPOINT: '', API_CASPER_INDEXER: '' },
  })),
  config_currency_celo: currency('Celo', () => ({
    status: activeWithStaking,
    chainId: 42220,
    name: 'Celo',
    unit: { name: 'CELO', code: 'CELO', magnitude: 18 },
    node: { type: 'external', uri: below(getEnv('API_CELO_NODE'), '/archive') },
    explorer: { type: 'etherscan', uri: '' },
  })),
  config_currency_concordium: currency('Concordium', () => ({
    ...concordium,
    name: 'Concordium',
    networkType: 'mainnet',
  })),
  config_currency_concordium_testnet: currency('Concordium (Testnet)', () => ({
    ...concordium,
    name: 'Concordium (Testnet)',
    networkType: 'testnet',
  })),
  config_currency_multiversx: currency('MultiversX', () => ({
    status: activeWithStaking,
    name: 'MultiversX',
    unit: { name: 'EGLD', code: 'EGLD', magnitude: 18 },
    apiEndpoint: '',
    delegationApiEndpoint: '',
  })),
  config_currency_near: currency('NEAR', () => ({
    status: activeWithStaking,
    name: 'NEAR',
    unit: { name: 'NEAR', code: 'NEAR', magnitude: 24 },
    infra: { API_NEAR_PRIVATE_NODE: '', API_NEARBLOCKS_INDEXER: '' },
  })),
  config_currency_stellar: currency('Stellar', () => ({
    status: active,
    name: 'Stellar',
    unit: { name: 'Lumen', code: 'XLM', magnitude: 7 },
    explorer: { url: '', fetchLimit: 100 },
    useStaticFees: false,
    enableNetworkLogs: false,
  })),
}

const aleo = {
  status: active,
  unit: { name: 'Aleo', code: 'ALEO', magnitude: 6 },
  /** In microcredits, by transaction mode. */
  feeByTransactionType: {
    transfer_public: 34060,
    transfer_private: 2308,
    convert_public_to_private: 17972,
    convert_private_to_public: 18494,
    transfer_token_public: 34060,
    transfer_token_private: 2308,
    convert_token_private_to_public: 18494,
    convert_token_public_to_private: 17972,
    bond_public: 5621,
    unbond_public: 10813,
    claim_unbond_public: 3066,
  },
  feeSafetyMultiplier: 1,
  isFeeSponsored: true,
  enableTokens: false,
  enableStaking: false,
  useEncryptedProve: true,
  recordPickingStrategy: 'auto',
  liveBlockHeightPollMs: 10_000,
  maxUnbondingSyncAttempts: 3,
}

const cardano = {
  status: activeWithStaking,
  /** In lovelace. */
  maxFeesWarning: 5_000_000,
  maxFeesError: 10_000_000,
}

const concordium = {
  status: active,
  unit: { name: 'ccd', code: 'CCD', magnitude: 6 },
  proxyUrl: '',
  minReserve: 0,
  enableTokens: false,
}

function currency<Config extends CurrencyConfig>(
  name: string,
  read: () => Config,
): ConfigDefinition<Config> {
  return {
    type: 'object',
    get default() {
      return read()
    },
    description: `${name}: status, services and limits`,
  }
}

function below(base: string, path: string): string {
  return base && base + path
}
