import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'

export const stacksFamily: CoinModuleDescriptor = {
  family: 'stacks',
  currencyIds: ['stacks'],
  sendFeatures: { memo: { type: 'text', maxLength: 34 } },
  findChecksumProblem: address =>
    /^S[PM][0-9A-HJKMNP-TV-Z]{36,40}$/.test(address) ? 'wrong_checksum' : undefined,
  explainSendError: error => (isErrorNamed(error, 'UsedNonceError') ? error : undefined),

  loadLocalApi: async () => (await import('./coin-api.ts')).stacksApi,
  loadSigner: async () => (await import('./signer.ts')).stacksSigner,
  loadTransaction: async () => (await import('./transaction.ts')).stacksTransactionModule,
  loadBridgeApi: async () => (await import('./transaction/bridge-hooks.ts')).stacksBridgeHooks,
  loadBridgeExtensions: async () => ({
    getEstimationRecipient: () => 'SP3KS7VMY2ZNE6SB88PHR4SKRK2EEPHS8N8MCCBR9',
    getStakesCount: ({ stakingPositions = [] }) => stakingPositions.length,
  }),
  loadDeviceTxConfig: async () =>
    (await import('./transaction/device-fields.ts')).getStacksDeviceFields,
}
