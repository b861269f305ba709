import { getStoreValue, setStoreValue } from '#renderer/shell/bridge/store-values.ts'
import { isRestovaBackupStarted, RestovaSubscriptionState } from './restova-backup.ts'

// What the backup service's app leaves in the settings store, under its own id.

export const DEFAULT_RESTOVA_APP_ID = 'restova-prod'

export function readSubscriptionState(appId: string): RestovaSubscriptionState | undefined {
  const state = getStoreValue('SUBSCRIPTION_STATE', appId)
  return Object.values(RestovaSubscriptionState).find(known => known === state)
}

export function hasStartedBackup(appId = DEFAULT_RESTOVA_APP_ID): boolean {
  return isRestovaBackupStarted(readSubscriptionState(appId))
}

export function isBannerDismissed(appId: string): boolean {
  return getStoreValue('DISPLAY_BANNER', appId) === 'false'
}

export function keepBannerDismissed(appId: string): Promise<void> {
  return setStoreValue('DISPLAY_BANNER', 'false', appId)
}

/** Whether this person has set a device up from the service's backup. */
export function hasRestoredDevice(appId: string, userId: string): boolean {
  return getStoreValue(`ONBOARDED_VIA_RESTOVA_RESTORE_USER_${userId}`, appId) === 'true'
}
