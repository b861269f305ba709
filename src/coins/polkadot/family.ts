import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { polkadotConfigDefaults, polkadotCurrencyIds } from './config.ts'

export const polkadotFamily: CoinModuleDescriptor = {
  family: 'polkadot',
  currencyIds: polkadotCurrencyIds,
  configDefaults: polkadotConfigDefaults,
  // The main network's own length and letters, of which the last ones are the checksum.
  findChecksumProblem: address =>
    /^1[1-9A-HJ-NP-Za-km-z]{45,47}$/.test(address) ? 'wrong_checksum' : undefined,

  loadLocalApi: async () => (await import('./coin-api.ts')).polkadotApi,
  loadSigner: async () => (await import('./signer.ts')).polkadotSigner,
  loadTransaction: async () => (await import('./transaction.ts')).polkadotTransactionModule,
  loadBridgeApi: async () => (await import('./transaction/bridge-hooks.ts')).polkadotBridgeHooks,
  loadAccount: () => import('./account-text.ts'),
  loadAccountRawAssign: async () => (await import('./account.ts')).polkadotSerialization,
  loadBridgeExtensions: async () => {
    const { getResources } = await import('./account.ts')
    return { getStakesCount: account => getResources(account)?.nominations?.length ?? 0 }
  },
  loadDeviceTxConfig: async () =>
    (await import('./transaction/device-fields.ts')).getPolkadotDeviceFields,
  loadWalletApiAdapter: async () =>
    (await import('./transaction/app-transaction.ts')).polkadotAppAdapter,
  loadPlatformAdapter: async () =>
    (await import('./transaction/app-transaction.ts')).polkadotAppAdapter,
}
