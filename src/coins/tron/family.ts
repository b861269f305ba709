import { isAccountEmpty } from '#core/accounts/account-state.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { ESTIMATION_RECIPIENT } from './config.ts'

export const tronFamily: CoinModuleDescriptor = {
  family: 'tron',
  currencyIds: ['tron'],
  configDefaults: {
    config_currency_tron: { status: { type: 'active' }, explorer: { url: '' } },
  },

  loadLocalApi: async () => (await import('./coin-api.ts')).tronApi,
  loadSigner: async () => (await import('./signer.ts')).tronSigner,
  loadTransaction: async () => (await import('./transaction.ts')).tronTransactionModule,
  loadBridgeApi: async () => (await import('./transaction/bridge-hooks.ts')).tronBridgeHooks,
  loadAccountRawAssign: async () => (await import('./account.ts')).tronSerialization,
  loadBridgeExtensions: async () => {
    const { getTronResources, isTronAccountEmpty } = await import('./account.ts')
    return {
      isAccountEmpty: account =>
        account.type === 'Account' ? isTronAccountEmpty(account) : isAccountEmpty(account),
      getEstimationRecipient: () => ESTIMATION_RECIPIENT,
      getStakesCount: account => getTronResources(account)?.votes.length ?? 0,
    }
  },
  loadDeviceTxConfig: async () =>
    (await import('./transaction/device-fields.ts')).getTronDeviceFields,
  loadRawReview: async () =>
    (await import('./transaction/review-raw-transaction.ts')).reviewRawTransaction,
  loadWalletApiAdapter: async () =>
    (await import('./transaction/app-transaction.ts')).tronAppAdapter,
  loadPlatformAdapter: async () =>
    (await import('./transaction/app-transaction.ts')).tronAppAdapter,
  loadSponsoredApi: async () =>
    (await import('./transaction/energy-rent/energy-rent-seam.ts')).createTronifyEnergyRentSeam(
      'tron',
    ),
  loadMockBridge: async () => (await import('./mock-bridge.ts')).tronMockBridge,
}
