import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { icpConfigDefaults } from './config.ts'

export const icpFamily: CoinModuleDescriptor = {
  family: 'internet_computer',
  currencyIds: ['internet_computer'],
  configDefaults: icpConfigDefaults,
  sendFeatures: { memo: { type: 'tag', maxValue: '18446744073709551615' } },
  findChecksumProblem: address => (/^[0-9a-f]{64}$/i.test(address) ? 'wrong_checksum' : undefined),
  explainSendError: error =>
    isErrorNamed(error, 'ICPBroadcastFailed', 'ICPCallRejected') ? error : undefined,

  loadLocalApi: async () => (await import('./coin-api.ts')).icpApi,
  async loadSetup() {
    const [{ icpSigner }, { createIcpBridges }] = await Promise.all([
      import('./signer.ts'),
      import('./bridge/icp-bridges.ts'),
    ])
    return { ...icpSigner, ...(await createIcpBridges()) }
  },
  loadSigner: async () => (await import('./signer.ts')).icpSigner,
  loadTransaction: async () => (await import('./transaction.ts')).icpTransactionModule,
  loadBridgeApi: async () => (await import('./transaction/bridge-hooks.ts')).icpBridgeHooks,
  loadAccountRawAssign: async () => (await import('./account.ts')).icpRawHooks,
  loadBridgeExtensions: async () => ({
    // Nobody's.
    getEstimationRecipient: () => `807077e9${'0'.repeat(56)}`,
  }),
  loadDeviceTxConfig: async () =>
    (await import('./transaction/device-fields.ts')).getIcpDeviceFields,
}
