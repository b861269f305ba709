import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { Account } from '#core/model/account.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { supportsSegwitTrustedInput } from './device-app/legacy/segwit-trusted-input.ts'
import { explainSendError } from './errors.ts'
import { bitcoinSendFeatures } from './send-features.ts'

const currencyIds = [
  'bitcoin',
  'bitcoin_testnet',
  'bitcoin_regtest',
  'bitcoin_cash',
  'bitcoin_gold',
  'litecoin',
  'dogecoin',
  'dash',
  'digibyte',
  'qtum',
  'komodo',
  'zencash',
  'decred',
]

const config = { status: { type: 'active' }, explorer: { url: '' } }

export const bitcoinFamily: CoinModuleDescriptor = {
  family: 'bitcoin',
  currencyIds,
  configDefaults: Object.fromEntries(currencyIds.map(id => [`config_currency_${id}`, config])),
  sendFeatures: bitcoinSendFeatures,
  confirmations: { min: 1, def: 1, max: 10 },
  hasNewAddresses: true,
  isDeviceAppOutdated,
  explainSendError,

  loadLocalApi: async () => (await import('./coin-api.ts')).bitcoinApi,
  loadSetup: async () => (await import('./setup.ts')).bitcoinSetup,
  async loadTransaction() {
    const [raw, text] = await Promise.all([
      import('./transaction-raw.ts'),
      import('./transaction-text.ts'),
    ])
    return { ...raw, ...text }
  },
  loadAccount: () => import('./account-text.ts'),
  loadAccountRawAssign: async () =>
    (await import('./engine/stored-wallet-account.ts')).accountRawHooks,
  async loadBridgeExtensions() {
    const [{ editExtensions }, { getEstimationRecipient }] = await Promise.all([
      import('./bridge/edit-extensions.ts'),
      import('./address/estimation-recipients.ts'),
    ])
    return {
      ...editExtensions,
      getEstimationRecipient: ({ currency }: Account) => getEstimationRecipient(currency.id),
    }
  },
  loadDeviceTxConfig: async () =>
    (await import('./transaction/device-fields.ts')).listDeviceReviewFields,
  loadRawReview: async () => (await import('./signing/review-psbt.ts')).reviewPsbt,
  loadWalletApiAdapter: async () =>
    (await import('./transaction/app-transaction.ts')).bitcoinAppAdapter,
  loadPlatformAdapter: async () =>
    (await import('./transaction/app-transaction.ts')).bitcoinAppAdapter,
}

/** Apps that could give trusted inputs for segwit, but are too old to. */
function isDeviceAppOutdated(app: { name: string; version: string }): boolean {
  const isOwn = currencyIds.some(id => getCryptoCurrencyById(id).managerAppName === app.name)
  const canBeNewer = supportsSegwitTrustedInput({ ...app, version: '1.4.0' })
  return isOwn && canBeNewer && !supportsSegwitTrustedInput(app)
}
