import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { aleoConfigDefaults } from './config.ts'

export const aleoFamily: CoinModuleDescriptor = {
  family: 'aleo',
  currencyIds: ['aleo', 'aleo_testnet'],
  configDefaults: aleoConfigDefaults,
  isStakingEnabled: () => false,

  loadLocalApi: async () => (await import('./coin-api.ts')).aleoApi,
  async loadSetup() {
    const [{ aleoSigner }, { createAleoBridges }] = await Promise.all([
      import('./signer.ts'),
      import('./bridge/aleo-bridges.ts'),
    ])
    return { ...aleoSigner, ...(await createAleoBridges()) }
  },
  loadSigner: async () => (await import('./signer.ts')).aleoSigner,
  loadTransaction: async () => (await import('./transaction.ts')).aleoTransactionModule,
  loadBridgeApi: async () => (await import('./transaction/bridge-hooks.ts')).aleoBridgeHooks,
  loadAccountRawAssign: async () => (await import('./account.ts')).aleoRawHooks,
  async loadBridgeExtensions() {
    const { getTransparentBalance } = await import('./account.ts')
    return { getWalletApiSpendableBalance: getTransparentBalance }
  },
  loadDeviceTxConfig: async () =>
    (await import('./transaction/device-fields.ts')).getAleoDeviceFields,
}
