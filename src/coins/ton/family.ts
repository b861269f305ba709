import { TransactionExpired, UsedNonceError } from '#core/errors/coin-errors.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { parseTonRequest } from './payment-request.ts'

export const tonFamily: CoinModuleDescriptor = {
  family: 'ton',
  currencyIds: ['ton'],
  configDefaults: { config_currency_ton: { status: { type: 'active' }, node: '' } },
  sendFeatures: { memo: { type: 'text', maxLength: 120 } },
  memo: {
    write: text => ({ comment: { isEncrypted: false, text: text ?? '' } }),
    read: ({ comment }) => comment?.text,
  },
  readPaymentRequest: parseTonRequest,
  // How the wallet's contract ends when it refuses a transfer.
  explainSendError({ message }) {
    if (message.includes('exitcode=33,')) return new UsedNonceError()
    return message.includes('exitcode=36,') ? new TransactionExpired() : undefined
  },

  loadLocalApi: async () => (await import('./coin-api.ts')).tonApi,
  loadSigner: async () => (await import('./signer.ts')).tonSignerModule,
  loadTransaction: async () => (await import('./transaction.ts')).tonTransactionModule,
  loadBridgeApi: async () => (await import('./transaction/bridge-hooks.ts')).createTonBridgeHooks,
  loadDeviceTxConfig: async () =>
    (await import('./transaction/device-fields.ts')).getTonDeviceTransactionConfig,
}
