import { readPaymentRequest } from '#core/currencies/payment-request.ts'
import { getEnv } from '#core/env/env.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { solanaConfigDefaults } from './config.ts'

export const solanaFamily: CoinModuleDescriptor = {
  family: 'solana',
  currencyIds: ['solana', 'solana_testnet', 'solana_devnet'],
  configDefaults: solanaConfigDefaults,
  sendFeatures: { memo: { type: 'text', maxLength: 500 } },
  memo: {
    write: text =>
      text ? { memoType: 'TEXT', memoValue: text } : { memoType: undefined, memoValue: undefined },
    // A stake's transaction names its stake account there.
    read: ({ memoType, memoValue }) => (memoType === 'TEXT' ? memoValue : undefined),
  },
  // With a token's address, the amount counts that token.
  readPaymentRequest(target, { amount = '', ...query }, currency) {
    const tokenAddress = query['spl-token']
    if (!tokenAddress) return readPaymentRequest(target, { ...query, amount }, currency)
    return { ...readPaymentRequest(target, query, currency), tokenAddress }
  },

  loadLocalApi: async () => (await import('./coin-api.ts')).solanaCoinApi,
  loadSigner: async () => (await import('./signer.ts')).solanaSigner,
  loadTransaction: async () => (await import('./transaction.ts')).solanaTransactionModule,
  loadBridgeApi: async () =>
    (await import('./transaction/bridge-hooks.ts')).createSolanaBridgeHooks,
  loadAccountRawAssign: async () => (await import('./account.ts')).solanaSerialization,
  loadBridgeExtensions: async () => ({
    getEstimationRecipient: () => getEnv('SOLANA_ESTIMATION_RECIPIENT'),
  }),
  loadDeviceTxConfig: async () =>
    (await import('./transaction/device-fields.ts')).getDeviceTransactionConfig,
  loadWalletApiAdapter: async () =>
    (await import('./transaction/app-transaction.ts')).solanaAppAdapter,
}
