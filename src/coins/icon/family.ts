import { methodTransferFields } from '#core/bridge-builders/device-fields.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { iconConfigDefaults } from './config.ts'

export const iconFamily: CoinModuleDescriptor = {
  family: 'icon',
  currencyIds: ['icon'],
  configDefaults: iconConfigDefaults,
  isStakingEnabled: () => false,

  loadLocalApi: async () => (await import('./coin-api.ts')).iconApi,
  loadSigner: async () => (await import('./signer.ts')).iconSigner,
  loadTransaction: async () => (await import('./transaction.ts')).iconTransactionModule,
  loadBridgeApi: async () => ({
    newTransaction: () => ({ mode: 'send' }),
    modes: {},
    feeAmounts: ['stepLimit'],
  }),
  loadAccount: () => import('./account-text.ts'),
  loadBridgeExtensions: async () => ({
    getEstimationRecipient: () => `hx${'0'.repeat(39)}1`,
  }),
  loadDeviceTxConfig: async () => methodTransferFields,
  loadMockBridge: async () =>
    (await import('#core/mock-bridge/family-mock-bridge.ts')).createMockBridge({
      family: 'icon',
      fee: 5000,
    }),
}
