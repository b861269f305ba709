import { amountAndFeesFields } from '#core/bridge-builders/device-fields.ts'
import { readPaymentRequest } from '#core/currencies/payment-request.ts'
import { UsedNonceError } from '#core/errors/coin-errors.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { kaspaSendFeatures } from './send-features.ts'

/** Any address will do: it has the usual length. */
const NOBODY = 'kaspa:qqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqkx9awp4e'

export const kaspaFamily: CoinModuleDescriptor = {
  family: 'kaspa',
  currencyIds: ['kaspa'],
  configDefaults: { config_currency_kaspa: { status: { type: 'active' } } },
  sendFeatures: kaspaSendFeatures,
  hasNewAddresses: true,
  // Another wallet has paid with the same coins. Once a block has that, nodes know them no more.
  explainSendError: ({ message }) =>
    /\bspent\b|is an orphan/i.test(message) ? new UsedNonceError() : undefined,
  // The scheme is part of the address.
  readPaymentRequest: (target, ...rest) => readPaymentRequest(`kaspa:${target}`, ...rest),

  loadLocalApi: async () => (await import('./coin-api.ts')).createLocalKaspaApi(),
  loadSetup: async () => (await import('./setup.ts')).kaspaSetup,
  loadTransaction: async () => (await import('./transaction.ts')).kaspaTransactionModule,
  loadAccountRawAssign: async () => (await import('./account.ts')).kaspaAccountRawHooks,
  loadBridgeExtensions: async () => ({ getEstimationRecipient: () => NOBODY }),
  loadDeviceTxConfig: async () => amountAndFeesFields,
}
