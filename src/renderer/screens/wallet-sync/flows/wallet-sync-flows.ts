import type { WalletSyncFlowChange } from '#renderer/shell/store/wallet-sync-actions.ts'

const nameAll = <Name extends string>(...names: Name[]) =>
  Object.fromEntries(names.map(name => [name, name])) as { readonly [Key in Name]: Key }

export const WalletSyncFlow = nameAll(
  'Activation',
  'Synchronize',
  'ManageBackup',
  'ManageInstances',
  'TalisoSyncActivated',
)
export type WalletSyncFlow = keyof typeof WalletSyncFlow

/** The ways through each flow. Steps that end a way early stand in none of them. */
export const FlowOptions = {
  Activation: [
    'CreateOrSynchronize',
    'DeviceAction',
    'CreateOrSynchronizeTrustChain',
    'ActivationLoading',
    'ActivationFinal',
    'SynchronizationFinal',
    'SynchronizationError',
  ],
  Synchronize: [
    'SynchronizeMode',
    'SynchronizeWithQRCode',
    'PinCode',
    'SynchronizeLoading',
    'Synchronized',
  ],
  ManageBackup: ['DeleteBackup', 'BackupDeleted'],
  ManageInstances: [
    'SynchronizedInstances',
    'DeviceActionInstance',
    'DeleteInstanceWithTrustChain',
    'InstanceSuccesfullyDeleted',
    'InstanceErrorDeletion',
    'UnsecuredTaliso',
    'AutoRemoveInstance',
  ],
  TalisoSyncActivated: ['TalisoSyncActivated'],
} as const satisfies Record<WalletSyncFlow, readonly string[]>

export type WalletSyncStep =
  | (typeof FlowOptions)[WalletSyncFlow][number]
  | 'PinCodeError'
  | 'UnbackedError'
  | 'AlreadySecuredSameSeed'
  | 'AlreadySecuredOtherSeed'
  | 'BackupDeletionError'

export const STEPS_WITH_BACK: readonly WalletSyncStep[] = [
  'DeleteBackup',
  'SynchronizedInstances',
  'SynchronizeMode',
  'SynchronizeWithQRCode',
]

export type WalletSyncScene = WalletSyncFlowChange & { flow: WalletSyncFlow; step: WalletSyncStep }

/** The step before (-1) or after (1) it in the flow's table, which nobody leaves this way. */
export function findNeighbour(
  flow: WalletSyncFlow,
  step: WalletSyncStep,
  distance: 1 | -1,
): WalletSyncStep {
  const steps: readonly WalletSyncStep[] = FlowOptions[flow]
  return steps[steps.indexOf(step) + distance] ?? step
}
