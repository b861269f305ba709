import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { concordiumConfigDefaults, ESTIMATION_ADDRESS, MEMO_MAX_LENGTH } from './config.ts'

export const concordiumFamily: CoinModuleDescriptor = {
  family: 'concordium',
  currencyIds: ['concordium', 'concordium_testnet'],
  configDefaults: concordiumConfigDefaults,
  sendFeatures: { memo: { type: 'text', maxLength: MEMO_MAX_LENGTH } },
  findChecksumProblem: address =>
    /^[1-9A-HJ-NP-Za-km-z]{50}$/.test(address) ? 'wrong_checksum' : undefined,
  isStakingEnabled: () => false,

  loadLocalApi: async () => (await import('./coin-api.ts')).concordiumApi,
  loadSigner: async () => (await import('./signer.ts')).concordiumSigner,
  loadTransaction: async () => (await import('./transaction.ts')).concordiumTransactionModule,
  loadBridgeApi: async () => (await import('./transaction/bridge-hooks.ts')).concordiumBridgeHooks,
  loadAccountRawAssign: async () => (await import('./account.ts')).concordiumSerialization,
  loadBridgeExtensions: async () => ({ getEstimationRecipient: () => ESTIMATION_ADDRESS }),
  loadDeviceTxConfig: async () =>
    (await import('./transaction/device-fields.ts')).getConcordiumDeviceFields,
}
