import { amountAndFeesFields } from '#core/bridge-builders/device-fields.ts'
import { UsedNonceError } from '#core/errors/coin-errors.ts'
import type { Account } from '#core/model/account.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { configDefaults, currencyIds } from './chains.ts'
import { parseEthereumRequest } from './payment-request.ts'
import { getEvmSendFeatures } from './send-features.ts'
import type { EvmTransaction } from './transaction.ts'

export const evmFamily: CoinModuleDescriptor = {
  family: 'evm',
  currencyIds,
  configDefaults,
  baseAppName: 'Ethereum',
  sendFeatures: getEvmSendFeatures,
  readPaymentRequest: parseEthereumRequest,
  explainSendError: ({ message }) =>
    message.includes('nonce too low') ? new UsedNonceError() : undefined,

  loadLocalApi: async () => (await import('./coin-api.ts')).evmCoinApi,
  loadSetup: async () => (await import('./signer.ts')).evmSetup,
  loadSigner: async () => (await import('./signer.ts')).evmSetup,
  loadTransaction: async () =>
    (await import('./transaction/transaction-module.ts')).evmTransactionModule,
  loadBridgeApi: async () => (await import('./transaction/bridge-hooks.ts')).createEvmBridgeHooks,
  async loadBridgeExtensions() {
    const [{ editExtensions }, { getEvmEstimationRecipient }] = await Promise.all([
      import('./transaction/replacement.ts'),
      import('./transaction/estimation-recipient.ts'),
    ])
    return {
      ...editExtensions,
      getEstimationRecipient: ({ currency }: Account) => getEvmEstimationRecipient(currency.id),
    }
  },
  loadDeviceTxConfig:
    async () =>
    ({ status, transaction }) => {
      const { valId, valAddress, dstValAddress } = transaction as Partial<EvmTransaction>
      const validators = { Validator: valId ?? valAddress, 'New validator': dstValAddress }
      return [
        ...Object.entries(validators).flatMap(([label, value]) =>
          value ? [{ type: 'text' as const, label, value }] : [],
        ),
        ...amountAndFeesFields({ status }),
      ]
    },
  loadWalletApiAdapter: async () =>
    (await import('./transaction/app-transaction.ts')).evmWalletApiAdapter,
  loadPlatformAdapter: async () =>
    (await import('./transaction/app-transaction.ts')).evmPlatformAdapter,
  loadMockBridge: async () => (await import('./mock-bridge.ts')).evmMockBridge,
}
