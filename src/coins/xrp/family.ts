import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { MAX_DESTINATION_TAG } from './intent.ts'

export const xrpFamily: CoinModuleDescriptor = {
  family: 'xrp',
  currencyIds: ['ripple'],
  configDefaults: { config_currency_ripple: { status: { type: 'active' }, node: '' } },
  sendFeatures: { memo: { type: 'tag', maxValue: MAX_DESTINATION_TAG } },
  memo: {
    // What is no tag must not pass for none, nor for another customer's: it stays an error.
    write: text => ({
      tag: text ? (/^\d+$/.test(text) ? Number(text) : Number.NaN) : undefined,
    }),
    read: ({ tag }) => tag?.toString(),
  },
  // The ledger's own letters, of which the last ones are the checksum.
  findChecksumProblem: address =>
    /^r[1-9A-HJ-NP-Za-km-z]{24,34}$/.test(address) ? 'wrong_checksum' : undefined,

  loadLocalApi: async () => (await import('./coin-api.ts')).xrpApi,
  loadSigner: async () => (await import('./signer.ts')).xrpSignerModule,
  loadTransaction: async () => (await import('./transaction.ts')).xrpTransactionModule,
  loadBridgeApi: async () => (await import('./transaction/bridge-hooks.ts')).xrpBridgeHooks,
  loadDeviceTxConfig: async () =>
    (await import('./transaction/device-fields.ts')).getDeviceTransactionConfig,
  loadBridgeExtensions: async () => ({
    getEstimationRecipient: () => 'rHsMGQEkVNJmpGWs8XUBoTBiAAbwxZN5v3',
  }),
  loadRawReview: async () =>
    (await import('./transaction/review-raw-transaction.ts')).reviewRawTransaction,
  loadWalletApiAdapter: async () =>
    (await import('./transaction/app-transaction.ts')).xrpAppAdapter,
  loadPlatformAdapter: async () => (await import('./transaction/app-transaction.ts')).xrpAppAdapter,
  loadMockBridge: async () => (await import('./mock-bridge.ts')).xrpMockBridge,
}
