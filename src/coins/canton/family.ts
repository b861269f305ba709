import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { cantonConfigDefaults } from './config.ts'

export const cantonFamily: CoinModuleDescriptor = {
  family: 'canton',
  currencyIds: ['canton_network', 'canton_network_testnet', 'canton_network_devnet'],
  configDefaults: cantonConfigDefaults,
  sendFeatures: { memo: { type: 'text' } },
  explainSendError: error =>
    isErrorNamed(
      error,
      'TransferOfferExpiredError',
      'TransferOfferGoneError',
      'TopologyChangeError',
    )
      ? error
      : undefined,
  isStakingEnabled: () => false,

  loadLocalApi: async () => (await import('./coin-api.ts')).cantonApi,
  loadSigner: async () => (await import('./signer.ts')).cantonSigner,
  loadTransaction: async () => (await import('./transaction.ts')).cantonTransactionModule,
  loadBridgeApi: async () => (await import('./transaction/bridge-hooks.ts')).cantonBridgeHooks,
  loadAccountRawAssign: async () => (await import('./account.ts')).cantonRawHooks,
  async loadBridgeExtensions() {
    const [{ isEmptyCantonMainAccount }, { CANTON_MAX_HEX_VALUE }] = await Promise.all([
      import('./account.ts'),
      import('./address.ts'),
    ])
    return {
      isAccountEmpty: isEmptyCantonMainAccount,
      getEstimationRecipient: () => `nobody::${CANTON_MAX_HEX_VALUE}`,
    }
  },
  loadDeviceTxConfig: async () =>
    (await import('./transaction/device-fields.ts')).getCantonDeviceFields,
  loadMockBridge: async () =>
    (await import('#core/mock-bridge/family-mock-bridge.ts')).createMockBridge({
      family: 'canton',
      fee: 5000,
    }),
}
