import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { multiversxConfigDefaults } from './config.ts'

export const multiversxFamily: CoinModuleDescriptor = {
  family: 'multiversx',
  currencyIds: ['multiversx'],
  configDefaults: multiversxConfigDefaults,
  findChecksumProblem: address =>
    /^erd1[02-9ac-hj-np-z]{58}$/.test(address) ? 'wrong_checksum' : undefined,

  loadLocalApi: async () => (await import('./coin-api.ts')).multiversxApi,
  loadSigner: async () => (await import('./signer.ts')).multiversxSigner,
  loadTransaction: async () => (await import('./transaction.ts')).multiversxTransactionModule,
  loadBridgeApi: async () => (await import('./transaction/bridge-hooks.ts')).multiversxBridgeHooks,
  loadAccount: () => import('./account-text.ts'),
  loadBridgeExtensions: async () => ({
    // The chain's own contract for staking.
    getEstimationRecipient: () => 'erd1qqqqqqqqqqqqqqqpqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqplllst77y4l',
  }),
  loadDeviceTxConfig: async () =>
    (await import('./transaction/device-fields.ts')).getMultiversxDeviceFields,
}
