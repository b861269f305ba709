/** For the family's descriptor. */
export const hederaConfigDefaults = {
  config_currency_hedera: {
    status: { type: 'active' },
    /** In place of the addresses that the network names for its nodes. */
    nodeUrl: '',
    /** Accepting a token costs this much and a little more. */
    tokenAssociationMinUsd: 0.05,
    /** Any payment brings the rewards; this account gets the smallest one. */
    claimRewardsRecipient: '0.0.800',
    preferredValidator: '',
  },
}

export type HederaConfig = (typeof hederaConfigDefaults)['config_currency_hedera']

/** Somebody with an account, to estimate fees with before the user has named a recipient. */
export const HEDERA_ESTIMATION_RECIPIENT = '0.0.163372'

/** The network has no blocks: ten seconds count as one. */
export const BLOCK_SECONDS = 10

/** In bytes. */
export const HEDERA_MEMO_MAX_LENGTH = 100
/** A call of a contract is longer, and the device takes all in one message. */
export const CALL_MEMO_MAX_LENGTH = 94

/** By them the history tells apart what the network calls the same. */
export const stakingMemos: Partial<Record<string, string>> = {
  delegate: 'Stake',
  undelegate: 'Unstake',
  redelegate: 'Restake',
  claimReward: 'Collect Staking Rewards',
}
