import { getEnv } from './env.ts'

export type WalletSyncEnvironmentConfig = {
  cloudSyncApiBaseUrl: string
  trustchainApiBaseUrl: string
}

/** Where the wallet's encrypted sync has its services. */
export function getWalletSyncEnvironmentConfig(environment?: string): WalletSyncEnvironmentConfig {
  return environment === 'STAGING'
    ? {
        cloudSyncApiBaseUrl: getEnv('CLOUD_SYNC_API_STAGING'),
        trustchainApiBaseUrl: getEnv('TRUSTCHAIN_API_STAGING'),
      }
    : {
        cloudSyncApiBaseUrl: getEnv('CLOUD_SYNC_API_PROD'),
        trustchainApiBaseUrl: getEnv('TRUSTCHAIN_API_PROD'),
      }
}
