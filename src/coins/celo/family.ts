import { evmFamily } from '#coins/evm/family.ts'
import type { Account } from '#core/model/account.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import type { CeloAccount } from './account/celo-resources.ts'
import { feeAssets, findPaidFeesCurrency } from './bridge/fee-assets.ts'
import { celoConfigDefaults } from './config-defaults.ts'

const { explainSendError, loadDeviceTxConfig } = evmFamily

export const celoFamily: CoinModuleDescriptor = {
  family: 'celo',
  currencyIds: ['celo'],
  configDefaults: celoConfigDefaults,
  sendFeatures: { customFees: { listFields: () => [], assets: feeAssets } },
  explainSendError,
  findPaidFeesCurrency,
  loadDeviceTxConfig,

  loadLocalApi: async () => (await import('./api/celo-api.ts')).celoApi,
  async loadSetup() {
    const [{ celoSetup }, { createCeloBridges }] = await Promise.all([
      import('./signer/celo-signer.ts'),
      import('./bridge/celo-bridges.ts'),
    ])
    return { ...celoSetup, ...(await createCeloBridges()) }
  },
  loadSigner: async () => (await import('./signer/celo-signer.ts')).celoSetup,
  loadTransaction: async () => (await import('./bridge/celo-transaction.ts')).celoTransactionModule,
  loadBridgeApi: async () => (await import('./bridge/celo-hooks.ts')).createCeloBridgeHooks,
  loadAccountRawAssign: async () => (await import('./account/stored-resources.ts')).celoRawHooks,
  async loadBridgeExtensions() {
    const { getEvmEstimationRecipient } = await import(
      '#coins/evm/adapters/estimation-recipient.ts'
    )
    return {
      getEstimationRecipient: ({ currency }: Account) => getEvmEstimationRecipient(currency.id),
      getStakesCount: ({ celoResources }: CeloAccount) => celoResources?.votes.length ?? 0,
    }
  },
}
