import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { tezosConfigDefaults } from './config.ts'

export const tezosFamily: CoinModuleDescriptor = {
  family: 'tezos',
  currencyIds: ['tezos'],
  configDefaults: tezosConfigDefaults,
  // Each has a checksum, as Bitcoin's do.
  findChecksumProblem: address =>
    /^(tz[1-4]|KT1)[1-9A-HJ-NP-Za-km-z]{33}$/.test(address) ? 'wrong_checksum' : undefined,

  loadLocalApi: async () => (await import('./coin-api.ts')).tezosApi,
  loadSigner: async () => (await import('./signer.ts')).tezosSigner,
  loadTransaction: async () => (await import('./transaction.ts')).tezosTransactionModule,
  loadBridgeApi: async () => (await import('./transaction/bridge-hooks.ts')).tezosBridgeHooks,
  loadBridgeExtensions: async () => {
    const { isAccountDelegating } = await import('./account.ts')
    return { getStakesCount: account => Number(isAccountDelegating(account)) }
  },
  loadDeviceTxConfig: async () =>
    (await import('./transaction/device-fields.ts')).getTezosDeviceFields,
  loadRawReview: async () =>
    (await import('./transaction/review-raw-transaction.ts')).reviewRawTransaction,
  loadWalletApiAdapter: async () =>
    (await import('./transaction/app-transaction.ts')).tezosAppAdapter,
}
