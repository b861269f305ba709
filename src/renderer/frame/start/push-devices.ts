import { getEnv } from '#core/env/env.ts'
import { type IdentitiesState, identities } from '#core/identities/identities.ts'
import { pushDevices } from '#core/identities/push-devices.ts'
import { startAppListening } from '#renderer/shell/store/listeners.ts'
import type { AppStore, AppThunk, RendererState } from '#renderer/shell/store/renderer-state.ts'
import { analyticsConsentSelector } from '#renderer/shell/store/settings/settings-selectors.ts'

/** Registers the devices that get notifications, now and whenever something about them changes. */
export function followPushDevices({ dispatch }: Pick<AppStore, 'dispatch'>): void {
  startAppListening({
    predicate: (_action, now, before) =>
      now.identities.deviceIds !== before.identities.deviceIds ||
      analyticsConsentSelector(now) !== analyticsConsentSelector(before),
    effect: () => dispatch(syncPushDevices()),
  })
  void dispatch(syncPushDevices())
}

/** What the service did not take is sent again at the next change or start. */
export function syncPushDevices(): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const serviceUrl = getEnv('PUSH_DEVICES_SERVICE_URL')
    if (!serviceUrl || !isSyncDue(getState(), serviceUrl)) return
    const { userId, deviceIds } = getState().identities
    const { error } = await dispatch(
      pushDevices.initiate({
        equipment_id: userId.exportUserIdForPushDevicesService(),
        devices: deviceIds.map(id => id.exportDeviceIdForPushDevicesService()),
      }),
    )
    if (!error) dispatch(identities.actions.markSyncCompleted(serviceUrl))
  }
}

function isSyncDue(state: RendererState, serviceUrl: string): boolean {
  const { deviceIds, pushDevicesSyncState, pushDevicesServiceUrl }: IdentitiesState =
    state.identities
  const isKnown = pushDevicesSyncState === 'synced' && pushDevicesServiceUrl === serviceUrl
  return analyticsConsentSelector(state) && deviceIds.length > 0 && !isKnown
}
