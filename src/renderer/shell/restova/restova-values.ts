import { getStoreValue, setStoreValue } from '#renderer/shell/bridge/store-values.ts'
import { appStoresSelector } from '#renderer/shell/store/app-stores.slice.ts'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import { openAppStore } from '#wallet-api/manifests/app-stores.ts'
import { isRestovaBackupStarted, RestovaSubscriptionState } from './restova-backup.ts'

export const DEFAULT_RESTOVA_APP_ID = 'restova-prod'

/** What the backup service's app keeps with the wallet. Earlier ones left it in the settings store. */
function readAppValue(state: RendererState, appId: string, key: string): unknown {
  return openAppStore(appStoresSelector(state), appId).get(key) ?? getStoreValue(key, appId)
}

export function readSubscriptionState(
  state: RendererState,
  appId: string,
): RestovaSubscriptionState | undefined {
  const value = readAppValue(state, appId, 'SUBSCRIPTION_STATE')
  return Object.values(RestovaSubscriptionState).find(known => known === value)
}

export function hasStartedBackup(state: RendererState, appId = DEFAULT_RESTOVA_APP_ID): boolean {
  return isRestovaBackupStarted(readSubscriptionState(state, appId))
}

/** Whether this person has set a device up from the service's backup. */
export function hasRestoredDevice(state: RendererState, appId: string, userId: string): boolean {
  return readAppValue(state, appId, `ONBOARDED_VIA_RESTOVA_RESTORE_USER_${userId}`) === 'true'
}

export function isBannerDismissed(appId: string): boolean {
  return getStoreValue('DISPLAY_BANNER', appId) === 'false'
}

export function keepBannerDismissed(appId: string): Promise<void> {
  return setStoreValue('DISPLAY_BANNER', 'false', appId)
}
