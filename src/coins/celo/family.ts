import { evmFamily } from '#coins/evm/family.ts'
import type { Account } from '#core/model/account.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import type { CeloAccount } from './account.ts'
import { celoConfigDefaults } from './config.ts'
import { feeAssets, findPaidFeesCurrency } from './transaction/fee-assets.ts'

const { explainSendError } = evmFamily

export const celoFamily: CoinModuleDescriptor = {
  family: 'celo',
  currencyIds: ['celo'],
  configDefaults: celoConfigDefaults,
  sendFeatures: { customFees: { listFields: () => [], assets: feeAssets } },
  explainSendError,
  findPaidFeesCurrency,
  loadDeviceTxConfig: async () =>
    (await import('./transaction/device-fields.ts')).listCeloDeviceFields,

  loadLocalApi: async () => (await import('./coin-api.ts')).celoApi,
  async loadSetup() {
    const [{ celoSetup }, { createCeloBridges }] = await Promise.all([
      import('./signer.ts'),
      import('./bridge/celo-bridges.ts'),
    ])
    return { ...celoSetup, ...(await createCeloBridges()) }
  },
  loadSigner: async () => (await import('./signer.ts')).celoSetup,
  loadTransaction: async () => (await import('./transaction.ts')).celoTransactionModule,
  loadBridgeApi: async () => (await import('./transaction/bridge-hooks.ts')).createCeloBridgeHooks,
  loadAccountRawAssign: async () => (await import('./account-raw.ts')).celoRawHooks,
  async loadBridgeExtensions() {
    const { getEvmEstimationRecipient } = await import(
      '#coins/evm/transaction/estimation-recipient.ts'
    )
    return {
      getEstimationRecipient: ({ currency }: Account) => getEvmEstimationRecipient(currency.id),
      getStakesCount: ({ celoResources }: CeloAccount) => celoResources?.votes.length ?? 0,
    }
  },
}
