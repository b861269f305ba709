import { UsedNonceError } from '#core/errors/coin-errors.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { suiConfigDefaults } from './config.ts'

export const suiFamily: CoinModuleDescriptor = {
  family: 'sui',
  currencyIds: ['sui'],
  configDefaults: suiConfigDefaults,
  // Another wallet has paid with the same coins.
  explainSendError: ({ message }) =>
    /has changed|for consumption/i.test(message) ? new UsedNonceError() : undefined,

  loadLocalApi: async () => (await import('./coin-api.ts')).suiApi,
  loadSigner: async () => (await import('./signer.ts')).suiSignerModule,
  loadTransaction: async () => (await import('./transaction.ts')).suiTransactionModule,
  loadBridgeApi: async () => (await import('./transaction/bridge-hooks.ts')).createSuiBridgeHooks,
  loadDeviceTxConfig: async () =>
    (await import('./transaction/device-fields.ts')).getDeviceTransactionConfig,
}
