import { explainSendError } from '#coins/bitcoin/errors.ts'
import { amountAndFeesFields } from '#core/bridge-builders/device-fields.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { getTopUtxos, sumValues } from './fees/transparent-selection.ts'
import { zcashSendFeatures } from './send-features.ts'

const currencyIds = ['zcash', 'zcash_testnet', 'zcash_regtest']
const config = { status: { type: 'active' }, explorer: { url: '' }, zaino: { url: '' } }

/** In place of a recipient that the user has not typed yet. */
const ZCASH_ESTIMATION_RECIPIENT = 't1XVXWCvpMgBvUaed4XDqWtgQgJSu1Ghz7F'

/** Builds on the Bitcoin family, and adds the private balance. */
export const zcashFamily: CoinModuleDescriptor = {
  family: 'zcash',
  currencyIds,
  configDefaults: Object.fromEntries(currencyIds.map(id => [`config_currency_${id}`, config])),
  sendFeatures: zcashSendFeatures,
  confirmations: { min: 1, def: 1, max: 10 },
  hasNewAddresses: true,
  explainSendError,

  loadLocalApi: async () => (await import('#coins/bitcoin/coin-api.ts')).bitcoinApi,
  loadSetup: async () => (await import('./setup.ts')).zcashSetup,
  loadTransaction: () => import('./transaction-raw.ts'),
  loadAccount: () => import('#coins/bitcoin/account-text.ts'),
  loadAccountRawAssign: async () => (await import('./account-raw.ts')).zcashAccountRawHooks,
  async loadBridgeExtensions() {
    const { getSerializedAddressParameters } = await import('./bridge/account-keys.ts')
    return {
      getSerializedAddressParameters,
      getEstimationRecipient: () => ZCASH_ESTIMATION_RECIPIENT,
      getWalletApiSpendableBalance: ({ bitcoinResources }) =>
        sumValues(getTopUtxos(bitcoinResources?.utxos ?? [])),
    }
  },
  loadDeviceTxConfig: async () => amountAndFeesFields,
  loadMockBridge: async () => (await import('./mock-bridge.ts')).zcashMockBridge,
  loadWalletApiAdapter: async () =>
    (await import('./transaction/app-transaction.ts')).zcashAppAdapter,
}
