import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { FILECOIN_ESTIMATION_RECIPIENT } from './config.ts'

export const filecoinFamily: CoinModuleDescriptor = {
  family: 'filecoin',
  currencyIds: ['filecoin'],
  findChecksumProblem: address =>
    /^f[1-4][a-z2-7]{30,}$/.test(address) ? 'wrong_checksum' : undefined,

  loadLocalApi: async () => (await import('./coin-api.ts')).filecoinApi,
  loadSigner: async () => (await import('./signer.ts')).filecoinSigner,
  loadTransaction: async () => (await import('./transaction.ts')).filecoinTransactionModule,
  loadBridgeApi: async () => (await import('./transaction/bridge-hooks.ts')).filecoinBridgeHooks,
  loadBridgeExtensions: async () => ({
    getEstimationRecipient: () => FILECOIN_ESTIMATION_RECIPIENT,
  }),
  loadDeviceTxConfig: async () =>
    (await import('./transaction/device-fields.ts')).getFilecoinDeviceFields,
}
