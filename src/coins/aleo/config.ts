import { type CurrencyConfig, getCurrencyConfiguration } from '#core/config/currency-config.ts'
import { KovaConfig } from '#core/config/kova-config.ts'
import { getEnv } from '#core/env/env.ts'

export type AleoCoinConfig = CurrencyConfig & {
  networkType: string
  /** The validator that the list begins with. */
  defaultValidator: string
  apiUrls: {
    /** Of the chain's node, the scanner of records and the prover, which have paths of their own. */
    node: string
    /** Puts together what the device signs. Without it, nothing can be sent. */
    sdk: string
  }
  feeByTransactionType: Partial<Record<string, number>>
  feeSafetyMultiplier: number
  /** The prover pays all fees. */
  isFeeSponsored: boolean
  /** Shows tokens and sends them. */
  enableTokens: boolean
  enableStaking: boolean
  /** Who says which part of the private balance a payment takes: the wallet, or the user. */
  recordPickingStrategy: 'auto' | 'manual'
  /** Hides from everybody but the prover what is to be proved. */
  useEncryptedProve: boolean
  /** Milliseconds. */
  liveBlockHeightPollMs: number
  maxUnbondingSyncAttempts: number
}

export const getAleoConfig = (currencyId: string): AleoCoinConfig =>
  getCurrencyConfiguration<AleoCoinConfig>(currencyId)

const findConfig = (currencyId: string): AleoCoinConfig | undefined =>
  KovaConfig.getValueByKey<AleoCoinConfig>(`config_currency_${currencyId}`)

/** Whether there is a service that puts transactions together. */
export const canSendAleo = (currencyId: string): boolean => !!findConfig(currencyId)?.apiUrls.sdk

export const hasAleoTokens = (currencyId: string): boolean => !!findConfig(currencyId)?.enableTokens

export const picksAleoRecords = (currencyId: string): boolean =>
  findConfig(currencyId)?.recordPickingStrategy === 'manual'

export const canStakeAleo = (currencyId: string): boolean =>
  canSendAleo(currencyId) && !!findConfig(currencyId)?.enableStaking

const shared = {
  status: { type: 'active' },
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

/** For the family's descriptor. */
export const aleoConfigDefaults = {
  get config_currency_aleo() {
    return {
      ...shared,
      name: 'Aleo',
      networkType: 'mainnet',
      defaultValidator: 'aleo1q3vx8pet0h7739hx5xlekfxh9kus6qdlxhx9qdkxhh9rnva8q5gsskve3t',
      apiUrls: { node: getEnv('ALEO_NODE_ENDPOINT'), sdk: getEnv('ALEO_MAINNET_SDK_ENDPOINT') },
    }
  },
  get config_currency_aleo_testnet() {
    return {
      ...shared,
      name: 'Aleo (Testnet)',
      networkType: 'testnet',
      defaultValidator: 'aleo1l7avejc23yv6e8nx4udjwz89dw6mg95dzsp936hf77yuhnjywv9syl0ywc',
      apiUrls: { node: getEnv('ALEO_NODE_ENDPOINT'), sdk: getEnv('ALEO_TESTNET_SDK_ENDPOINT') },
    }
  },
}
