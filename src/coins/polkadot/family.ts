import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { polkadotConfigDefaults, polkadotCurrencyIds } from './config.ts'

export const polkadotFamily: CoinModuleDescriptor = {
  family: 'polkadot',
  currencyIds: polkadotCurrencyIds,
  configDefaults: polkadotConfigDefaults,

  loadLocalApi: async () => (await import('./coin-api.ts')).polkadotApi,
  loadSigner: async () => (await import('./signer.ts')).polkadotSigner,
  loadTransaction: async () => (await import('./transaction.ts')).polkadotTransactionModule,
  loadBridgeApi: async () => (await import('./transaction/bridge-hooks.ts')).polkadotBridgeHooks,
  loadAccountRawAssign: async () => (await import('./account.ts')).polkadotSerialization,
  loadDeviceTxConfig: async () =>
    (await import('./transaction/device-fields.ts')).getPolkadotDeviceFields,
  loadWalletApiAdapter: async () =>
    (await import('./transaction/app-transaction.ts')).polkadotAppAdapter,
  loadPlatformAdapter: async () =>
    (await import('./transaction/app-transaction.ts')).polkadotAppAdapter,
}
