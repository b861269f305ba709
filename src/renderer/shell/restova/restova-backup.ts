/** How far the user has come with a backup at the service. */
export const RestovaSubscriptionState = {
  NO_SUBSCRIPTION: 'NO_SUBSCRIPTION',
  VIREO_SUBSCRIBE: 'VIREO_SUBSCRIBE',
  BACKUP_VERIFY_IDENTITY: 'BACKUP_VERIFY_IDENTITY',
  BACKUP_DEVICE_CONNECTION: 'BACKUP_DEVICE_CONNECTION',
  BACKUP_DONE: 'BACKUP_DONE',
} as const
export type RestovaSubscriptionState =
  (typeof RestovaSubscriptionState)[keyof typeof RestovaSubscriptionState]

const inProgress: readonly unknown[] = [
  'VIREO_SUBSCRIBE',
  'BACKUP_VERIFY_IDENTITY',
  'BACKUP_DEVICE_CONNECTION',
]

/** Takes what the settings store holds, which may be anything. */
export function isRestovaBackupInProgress(state: unknown): boolean {
  return inProgress.includes(state)
}

export function isRestovaBackupStarted(state: unknown): boolean {
  return state === 'BACKUP_DONE' || isRestovaBackupInProgress(state)
}
