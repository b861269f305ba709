import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { STACKS_ESTIMATION_RECIPIENT } from './config.ts'
import { STACKS_MEMO_MAX_BYTES } from './intent.ts'

export const stacksFamily: CoinModuleDescriptor = {
  family: 'stacks',
  currencyIds: ['stacks'],
  sendFeatures: { memo: { type: 'text', maxLength: STACKS_MEMO_MAX_BYTES } },
  findChecksumProblem: address =>
    /^S[PM][0-9A-HJKMNP-TV-Z]{36,40}$/.test(address) ? 'wrong_checksum' : undefined,

  loadLocalApi: async () => (await import('./coin-api.ts')).stacksApi,
  loadSigner: async () => (await import('./signer.ts')).stacksSigner,
  loadTransaction: async () => (await import('./transaction.ts')).stacksTransactionModule,
  loadBridgeApi: async () => (await import('./transaction/bridge-hooks.ts')).stacksBridgeHooks,
  loadBridgeExtensions: async () => ({
    getEstimationRecipient: () => STACKS_ESTIMATION_RECIPIENT,
    getStakesCount: ({ stakingPositions = [] }) => stakingPositions.length,
  }),
  loadDeviceTxConfig: async () =>
    (await import('./transaction/device-fields.ts')).getStacksDeviceFields,
}
