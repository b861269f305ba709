import { isAccountEmpty } from '#core/accounts/account-state.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { cosmosConfigDefaults, cosmosCurrencyIds } from './config.ts'

export const cosmosFamily: CoinModuleDescriptor = {
  family: 'cosmos',
  currencyIds: cosmosCurrencyIds,
  configDefaults: cosmosConfigDefaults,
  sendFeatures: { memo: { type: 'text', maxLength: 256 } },
  explainSendError: error => (isErrorNamed(error, 'SequenceNumberError') ? error : undefined),

  loadLocalApi: async () => (await import('./coin-api.ts')).cosmosApi,
  loadSigner: async () => (await import('./signer.ts')).cosmosSigner,
  loadTransaction: async () => (await import('./transaction.ts')).cosmosTransactionModule,
  loadBridgeApi: async () => (await import('./transaction/bridge-hooks.ts')).cosmosBridgeHooks,
  loadAccountRawAssign: async () => (await import('./account.ts')).cosmosSerialization,
  loadBridgeExtensions: async () => ({
    // Nodes forget old transactions, but not how many an account has sent.
    isAccountEmpty: account =>
      isAccountEmpty(account) && !(account.type === 'Account' && account.sequence),
    getStakesCount: account => account.stakingResources?.delegations.length ?? 0,
  }),
  loadDeviceTxConfig: async () =>
    (await import('./transaction/device-fields.ts')).getCosmosDeviceFields,
  loadRawReview: async () =>
    (await import('./transaction/review-raw-transaction.ts')).reviewRawTransaction,
  loadWalletApiAdapter: async () =>
    (await import('./transaction/app-transaction.ts')).cosmosAppAdapter,
}
