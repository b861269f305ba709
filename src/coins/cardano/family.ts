import { TransactionExpired, UsedNonceError } from '#core/errors/coin-errors.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { cardanoConfigDefaults } from './config.ts'

export const cardanoFamily: CoinModuleDescriptor = {
  family: 'cardano',
  currencyIds: ['cardano', 'cardano_testnet'],
  configDefaults: cardanoConfigDefaults,
  sendFeatures: { memo: { type: 'text', maxLength: 64 } },
  hasNewAddresses: true,
  // The wallet only says until when, and with which coins: another one may have spent them.
  explainSendError({ message }) {
    if (message.includes('OutsideValidityInterval')) return new TransactionExpired()
    return /BadInputsUTxO|all inputs are spent/i.test(message) ? new UsedNonceError() : undefined
  },

  loadLocalApi: async () => (await import('./coin-api.ts')).createCardanoCoinApi(),
  loadSetup: async () => (await import('./setup.ts')).cardanoSetup,
  loadTransaction: async () => (await import('./transaction.ts')).cardanoTransactionModule,
  loadAccount: () => import('./account-text.ts'),
  loadAccountRawAssign: async () => (await import('./account.ts')).cardanoAccountRawHooks,
  loadBridgeExtensions: async () => (await import('./bridge/extensions.ts')).cardanoExtensions,
  loadDeviceTxConfig: async () =>
    (await import('./device-fields.ts')).getCardanoDeviceTransactionFields,
}
