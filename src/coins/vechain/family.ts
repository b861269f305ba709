import { alwaysAmountAndFeesFields } from '#core/bridge-builders/device-fields.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { VECHAIN_ESTIMATION_RECIPIENT, vechainConfigDefaults } from './config.ts'
import { vtho } from './vtho.ts'

export const vechainFamily: CoinModuleDescriptor = {
  family: 'vechain',
  currencyIds: ['vechain'],
  configDefaults: vechainConfigDefaults,
  // What has one case only is taken.
  findChecksumProblem: address =>
    /^0x[0-9a-f]{40}$/i.test(address) ? 'wrong_checksum' : undefined,
  findPaidFeesCurrency: () => vtho,
  isStakingEnabled: () => false,

  loadLocalApi: async () => (await import('./coin-api.ts')).vechainApi,
  loadSigner: async () => (await import('./signer.ts')).vechainSigner,
  loadTransaction: async () => (await import('./transaction.ts')).vechainTransactionModule,
  loadBridgeApi: async () => (await import('./transaction/bridge-hooks.ts')).vechainBridgeHooks,
  loadBridgeExtensions: async () => ({
    getEstimationRecipient: () => VECHAIN_ESTIMATION_RECIPIENT,
  }),
  loadAccountRawAssign: async () => ({
    assignFromAccountRaw: (_raw, account) => {
      account.feesCurrency = vtho
    },
  }),
  loadDeviceTxConfig: async () => alwaysAmountAndFeesFields,
  loadRawReview: async () =>
    (await import('./transaction/raw-transaction.ts')).reviewRawTransaction,
}
