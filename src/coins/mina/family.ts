import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { MINA_MEMO_MAX_LENGTH, minaConfigDefaults } from './config.ts'

export const minaFamily: CoinModuleDescriptor = {
  family: 'mina',
  currencyIds: ['mina'],
  configDefaults: minaConfigDefaults,
  sendFeatures: { memo: { type: 'text', maxLength: MINA_MEMO_MAX_LENGTH } },
  findChecksumProblem: address =>
    /^B62[1-9A-HJ-NP-Za-km-z]{52}$/.test(address) ? 'wrong_checksum' : undefined,

  loadLocalApi: async () => (await import('./coin-api.ts')).minaApi,
  loadSigner: async () => (await import('./signer.ts')).minaSigner,
  loadTransaction: async () => (await import('./transaction.ts')).minaTransactionModule,
  loadBridgeApi: async () => (await import('./transaction/bridge-hooks.ts')).minaBridgeHooks,
  loadAccountRawAssign: async () => (await import('./account.ts')).minaSerialization,
  loadBridgeExtensions: async () => ({
    getEstimationRecipient: () => 'B62qpJZZ8KcQTkPaoonqJ6GMyph2TW3LrgEQBYoMsYL23hiGvRXWRy6',
  }),
  loadDeviceTxConfig: async () =>
    (await import('./transaction/device-fields.ts')).getMinaDeviceTransactionFields,
}
