import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { getPrivateBalance, getTransparentBalance } from './account.ts'
import { aleoConfigDefaults, canStakeAleo } from './config.ts'
import { aleoSendFeatures } from './send-features.ts'

export const aleoFamily: CoinModuleDescriptor = {
  family: 'aleo',
  currencyIds: ['aleo', 'aleo_testnet'],
  configDefaults: aleoConfigDefaults,
  sendFeatures: aleoSendFeatures,
  findChecksumProblem: address =>
    /^aleo1[a-z0-9]{58}$/.test(address) ? 'wrong_checksum' : undefined,
  explainSendError: error => (isErrorNamed(error, 'AleoBroadcastRejected') ? error : undefined),
  isStakingEnabled: () => canStakeAleo('aleo'),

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
  loadAccountRawAssign: async () => (await import('./account-raw.ts')).aleoRawHooks,
  loadBridgeExtensions: async () => ({
    getWalletApiSpendableBalance: getTransparentBalance,
    getWalletApiBalance: account => account.balance.minus(getPrivateBalance(account)),
    getWalletApiTokenBalance: getTransparentBalance,
    // The chain's own, so that a maximum can be named before there is a recipient.
    getEstimationRecipient: () => 'aleo1qqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqq3ljyzc',
  }),
  loadMockBridge: async () =>
    (await import('#core/mock-bridge/family-mock-bridge.ts')).createMockBridge({
      family: 'aleo',
      fee: 34_060,
    }),
  loadDeviceTxConfig: async () =>
    (await import('./transaction/device-fields.ts')).getAleoDeviceFields,
}
