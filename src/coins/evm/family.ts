import { PreviousTransactionPending, UsedNonceError } from '#core/errors/coin-errors.ts'
import type { Account } from '#core/model/account.ts'
import type { ChecksumProblem, CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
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
  findChecksumProblem,
  explainSendError({ message }) {
    if (message.includes('nonce too low')) return new UsedNonceError()
    // Another transaction waits with the same number, and pays as much.
    const isWaiting = message.includes('replacement transaction underpriced')
    return isWaiting ? new PreviousTransactionPending() : undefined
  },

  loadLocalApi: async () => (await import('./coin-api.ts')).evmCoinApi,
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
      withoutNetworkFees: (transaction: EvmTransaction) =>
        transaction.nonce >= 0 ? transaction : { ...transaction, gasOptions: undefined },
    }
  },
  loadDeviceTxConfig: async () => (await import('./transaction/device-fields.ts')).listDeviceFields,
  loadWalletApiAdapter: async () =>
    (await import('./transaction/app-transaction.ts')).evmWalletApiAdapter,
  loadPlatformAdapter: async () =>
    (await import('./transaction/app-transaction.ts')).evmPlatformAdapter,
  loadMockBridge: async () => (await import('./mock-bridge.ts')).evmMockBridge,
}

/** Its accounts hold what embedded apps trade with. The wallet itself sends nothing from them. */
export const hypercoreFamily: CoinModuleDescriptor = {
  family: 'hypercore',
  currencyIds: [],
  loadTransaction: async () =>
    (await import('./transaction/hypercore-transaction.ts')).hypercoreTransactionModule,
}

/** The case of the letters is the checksum: one case alone is none. */
function findChecksumProblem(address: string): ChecksumProblem | undefined {
  const [, digits] = /^0x([0-9a-f]{40})$/i.exec(address) ?? []
  if (!digits || !address.startsWith('0x')) return undefined
  const hasOneCase = [digits.toLowerCase(), digits.toUpperCase()].includes(digits)
  return hasOneCase ? 'no_checksum' : 'wrong_checksum'
}
