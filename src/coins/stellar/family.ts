import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { STELLAR_ESTIMATION_RECIPIENT, stellarConfigDefaults } from './config.ts'
import { stellarMemoPlace } from './memo.ts'
import { stellarSendFeatures } from './send-features.ts'

export const stellarFamily: CoinModuleDescriptor = {
  family: 'stellar',
  currencyIds: ['stellar'],
  configDefaults: stellarConfigDefaults,
  sendFeatures: stellarSendFeatures,
  memo: stellarMemoPlace,
  findChecksumProblem: address =>
    /^(?:G[A-Z2-7]{55}|M[A-Z2-7]{68})$/.test(address) ? 'wrong_checksum' : undefined,
  isStakingEnabled: () => false,
  mustAcceptToken: () => true,

  loadLocalApi: async () => (await import('./coin-api.ts')).stellarApi,
  loadSigner: async () => (await import('./signer.ts')).stellarSigner,
  loadTransaction: async () => (await import('./transaction.ts')).stellarTransactionModule,
  loadBridgeApi: async () => (await import('./transaction/bridge-hooks.ts')).stellarBridgeHooks,
  loadBridgeExtensions: async () => ({
    getEstimationRecipient: () => STELLAR_ESTIMATION_RECIPIENT,
  }),
  loadDeviceTxConfig: async () =>
    (await import('./transaction/device-fields.ts')).getStellarDeviceFields,
  loadWalletApiAdapter: async () =>
    (await import('./transaction/app-transaction.ts')).stellarAppAdapter,
  loadPlatformAdapter: async () =>
    (await import('./transaction/app-transaction.ts')).stellarAppAdapter,
}
