import { readPaymentRequest } from '#core/currencies/payment-request.ts'
import { readPositiveAmount } from '#core/currencies/uri-amount.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { ALGORAND_ESTIMATION_RECIPIENT, algorandConfigDefaults, MEMO_MAX_LENGTH } from './config.ts'

export const algorandFamily: CoinModuleDescriptor = {
  family: 'algorand',
  currencyIds: ['algorand'],
  configDefaults: algorandConfigDefaults,
  sendFeatures: { memo: { type: 'text', maxLength: MEMO_MAX_LENGTH } },
  /** "algorand://<address>?amount=…": the amount counts the smallest units. */
  readPaymentRequest(target, { amount: wanted, note, xnote, asset, ...query }, currency) {
    const memo = xnote || note
    const amount = asset ? undefined : readPositiveAmount(wanted)
    return {
      ...readPaymentRequest(target.replace(/^\/\//, ''), query, currency),
      ...(memo && { memo }),
      ...(asset && { tokenAddress: asset }),
      ...(amount && { amount }),
    }
  },
  findChecksumProblem: address => (/^[A-Z2-7]{58}$/.test(address) ? 'wrong_checksum' : undefined),
  // Holding ALGO earns nothing any more, and there is nothing else to do with them here.
  isStakingEnabled: () => false,
  mustAcceptToken: () => true,

  loadLocalApi: async () => (await import('./coin-api.ts')).algorandApi,
  loadSigner: async () => (await import('./signer.ts')).algorandSigner,
  loadTransaction: async () => (await import('./transaction.ts')).algorandTransactionModule,
  loadBridgeApi: async () => (await import('./transaction/bridge-hooks.ts')).algorandBridgeHooks,
  loadAccountRawAssign: async () => (await import('./account.ts')).algorandSerialization,
  loadBridgeExtensions: async () => ({
    getEstimationRecipient: () => ALGORAND_ESTIMATION_RECIPIENT,
  }),
  loadDeviceTxConfig: async () =>
    (await import('./transaction/device-fields.ts')).getAlgorandDeviceFields,
  loadWalletApiAdapter: async () =>
    (await import('./transaction/app-transaction.ts')).algorandAppAdapter,
  loadMockAccount: async () => (await import('./mock-account.ts')).algorandMockAccount,
}
