import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import type { HederaAccount } from './account.ts'
import {
  HEDERA_ESTIMATION_RECIPIENT,
  HEDERA_MEMO_MAX_LENGTH,
  hederaConfigDefaults,
} from './config.ts'

export const hederaFamily: CoinModuleDescriptor = {
  family: 'hedera',
  currencyIds: ['hedera'],
  configDefaults: hederaConfigDefaults,
  sendFeatures: { memo: { type: 'text', maxLength: HEDERA_MEMO_MAX_LENGTH } },
  findChecksumProblem: address =>
    /^0\.0\.\d+-[a-z]{5}$/.test(address) ? 'wrong_checksum' : undefined,
  // Contracts pay anybody. Any other number may leave room for one more token.
  mustAcceptToken: (account: HederaAccount, { tokenType }) =>
    tokenType !== 'erc20' && account.hederaResources?.maxAutomaticTokenAssociations === 0,
  explainSendError: error => (isErrorNamed(error, 'HederaTransactionFailed') ? error : undefined),

  loadLocalApi: async () => (await import('./coin-api.ts')).hederaApi,
  loadSigner: async () => (await import('./signer.ts')).hederaSigner,
  loadTransaction: async () => (await import('./transaction.ts')).hederaTransactionModule,
  loadBridgeApi: async () => (await import('./transaction/bridge-hooks.ts')).hederaBridgeHooks,
  loadAccountRawAssign: async () => (await import('./account.ts')).hederaSerialization,
  loadBridgeExtensions: async () => ({
    getEstimationRecipient: () => HEDERA_ESTIMATION_RECIPIENT,
  }),
  loadDeviceTxConfig: async () =>
    (await import('./transaction/device-fields.ts')).getHederaDeviceFields,
}
