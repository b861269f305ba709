/** For the family's descriptor. */
export const hederaConfigDefaults = {
  config_currency_hedera: {
    status: { type: 'active' },
    /** In place of all addresses below: one for every node. */
    nodeUrl: '',
    /** By their accounts, for nodes whose address the network does not name. */
    nodeAddresses: {
      '0.0.3': 'https://node00.swirldslabs.com',
      '0.0.4': 'https://node01-00-grpc.swirlds.com',
      '0.0.6': 'https://node03.swirldslabs.com',
      '0.0.7': 'https://node04.swirldslabs.com',
      '0.0.8': 'https://node05.swirldslabs.com',
      '0.0.9': 'https://node06.swirldslabs.com',
      '0.0.10': 'https://node07.swirldslabs.com',
      '0.0.12': 'https://node09.swirldslabs.com',
      '0.0.13': 'https://node10.swirldslabs.com',
      '0.0.14': 'https://node11.swirldslabs.com',
      '0.0.15': 'https://node12.swirldslabs.com',
      '0.0.17': 'https://node14.swirldslabs.com',
      '0.0.18': 'https://node15.swirldslabs.com',
      '0.0.19': 'https://node16.swirldslabs.com',
      '0.0.20': 'https://node17.swirldslabs.com',
      '0.0.21': 'https://node18.swirldslabs.com',
      '0.0.22': 'https://node19.swirldslabs.com',
      '0.0.23': 'https://node20.swirldslabs.com',
      '0.0.24': 'https://node21.swirldslabs.com',
      '0.0.25': 'https://node22.swirldslabs.com',
      '0.0.27': 'https://node24.swirldslabs.com',
      '0.0.28': 'https://node25.swirldslabs.com',
      '0.0.29': 'https://node26.swirldslabs.com',
      '0.0.30': 'https://node27.swirldslabs.com',
      '0.0.31': 'https://node28.swirldslabs.com',
      '0.0.32': 'https://node29.swirldslabs.com',
      '0.0.33': 'https://node30.swirldslabs.com',
      '0.0.34': 'https://node31.swirldslabs.com',
      '0.0.35': 'https://node32.swirldslabs.com',
      '0.0.36': 'https://node33.swirldslabs.com',
      '0.0.37': 'https://node34.swirldslabs.com',
    } as Record<string, string>,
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
