import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { casperConfigDefaults, LARGEST_TRANSFER_ID } from './config.ts'

export const casperFamily: CoinModuleDescriptor = {
  family: 'casper',
  currencyIds: ['casper'],
  configDefaults: casperConfigDefaults,
  // The wallet has no dialogs for it.
  isStakingEnabled: () => false,
  sendFeatures: { memo: { type: 'tag', maxValue: LARGEST_TRANSFER_ID } },
  findChecksumProblem(address) {
    if (!/^0(1[\da-f]{64}|2[\da-f]{66})$/i.test(address)) return undefined
    return /[a-f]/.test(address) && /[A-F]/.test(address) ? 'wrong_checksum' : 'no_checksum'
  },

  loadLocalApi: async () => (await import('./coin-api.ts')).casperApi,
  loadSigner: async () => (await import('./signer.ts')).casperSigner,
  loadTransaction: async () => (await import('./transaction.ts')).casperTransactionModule,
  loadBridgeApi: async () => ({
    newTransaction: () => ({ mode: 'send' }),
    modes: {},
    syncVersion: '1',
  }),
  loadBridgeExtensions: async () => ({
    getEstimationRecipient: () =>
      '02030d18d5bed9f5015824D89367EF448041E912F358655184412E48557491aAdB85',
  }),
  loadDeviceTxConfig: async () =>
    (await import('./transaction/device-fields.ts')).casperDeviceReviewFields,
  loadMockBridge: async () =>
    (await import('#core/mock-bridge/family-mock-bridge.ts')).createMockBridge({
      family: 'casper',
      fee: 100_000_000,
    }),
}
