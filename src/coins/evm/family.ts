import { amountAndFeesFields } from '#core/bridge-builders/device-fields.ts'
import { UsedNonceError } from '#core/errors/coin-errors.ts'
import type { Account } from '#core/model/account.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { configDefaults, currencyIds } from './chains.ts'
import type { EvmTransaction } from './core/transaction.ts'
import { getEvmSendFeatures } from './fees/send-features.ts'
import { parseEthereumRequest } from './payment-request.ts'

export const evmFamily: CoinModuleDescriptor = {
  family: 'evm',
  currencyIds,
  configDefaults,
  baseAppName: 'Ethereum',
  sendFeatures: getEvmSendFeatures,
  readPaymentRequest: parseEthereumRequest,
  explainSendError: ({ message }) =>
    message.includes('nonce too low') ? new UsedNonceError() : undefined,

  loadLocalApi: async () => (await import('./api/evm-api.ts')).evmCoinApi,
  loadSetup: async () => (await import('./signer/setup/evm-setup.ts')).evmSetup,
  loadSigner: async () => (await import('./signer/setup/evm-setup.ts')).evmSetup,
  loadTransaction: async () =>
    (await import('./adapters/transaction-module.ts')).evmTransactionModule,
  loadBridgeApi: async () => (await import('./adapters/bridge-hooks.ts')).createEvmBridgeHooks,
  async loadBridgeExtensions() {
    const [{ editExtensions }, { getEvmEstimationRecipient }] = await Promise.all([
      import('./fees/replacement.ts'),
      import('./adapters/estimation-recipient.ts'),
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
    (await import('./adapters/app-transaction.ts')).evmWalletApiAdapter,
  loadPlatformAdapter: async () =>
    (await import('./adapters/app-transaction.ts')).evmPlatformAdapter,
  loadMockBridge: async () => (await import('./adapters/mock-bridge.ts')).evmMockBridge,
}
