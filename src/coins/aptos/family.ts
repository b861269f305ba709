import { getEnv } from '#core/env/env.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'

export const aptosFamily: CoinModuleDescriptor = {
  family: 'aptos',
  currencyIds: ['aptos', 'aptos_testnet'],
  isStakingEnabled: () => getEnv('APTOS_ENABLE_STAKING'),

  loadLocalApi: async () => (await import('./coin-api.ts')).aptosCoinApi,
  loadSigner: async () => (await import('./signer.ts')).aptosSigner,
  loadTransaction: async () => (await import('./transaction.ts')).aptosTransactionModule,
  loadBridgeApi: async () => (await import('./transaction/bridge-hooks.ts')).aptosBridgeHooks,
  loadAccountRawAssign: async () => (await import('./account.ts')).aptosSerialization,
  loadBridgeExtensions: async () => ({
    getEstimationRecipient: () =>
      '0x000000000000000000000000000000000000000000000000000000000000dead',
  }),
  loadDeviceTxConfig: async () =>
    (await import('./transaction/device-fields.ts')).getAptosDeviceTransactionConfig,
}
