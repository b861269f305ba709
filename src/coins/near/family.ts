import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { nearConfigDefaults } from './config.ts'

export const nearFamily: CoinModuleDescriptor = {
  family: 'near',
  currencyIds: ['near'],
  configDefaults: nearConfigDefaults,

  loadLocalApi: async () => (await import('./coin-api.ts')).nearApi,
  loadSigner: async () => (await import('./signer.ts')).nearSigner,
  loadTransaction: async () => (await import('./transaction.ts')).nearTransactionModule,
  loadBridgeApi: async () => (await import('./transaction/bridge-hooks.ts')).nearBridgeHooks,
  loadAccount: () => import('./account-text.ts'),
  loadAccountRawAssign: async () => (await import('./account.ts')).nearSerialization,
  loadBridgeExtensions: async () => ({
    // Nobody's. An account that may have to be opened costs the most.
    getEstimationRecipient: () => '0'.repeat(64),
  }),
  loadDeviceTxConfig: async () =>
    (await import('./transaction/device-fields.ts')).getNearDeviceTransactionConfig,
  loadMockBridge: async () => (await import('./mock-bridge.ts')).nearMockBridge,
}
