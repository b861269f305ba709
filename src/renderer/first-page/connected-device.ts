import { catchError, distinctUntilChanged, map, Observable, of, startWith, switchMap } from 'rxjs'
import type { DeviceManagementKit } from '#device/kit/device-management-kit.ts'
import type { DeviceSessionState } from '#device/kit/session-state.ts'
import type { DiscoveredDevice } from '#device/transports/transport.ts'

export type ConnectedDevice = DiscoveredDevice & { state?: DeviceSessionState }

/** The first device that is plugged in, with what its session learns about it. */
export function watchConnectedDevice(
  kit: DeviceManagementKit,
): Observable<ConnectedDevice | undefined> {
  return kit.listenToAvailableDevices().pipe(
    map(([device]) => device),
    distinctUntilChanged((before, after) => before?.id === after?.id),
    switchMap(device => (device ? watchSession(kit, device) : of(undefined))),
  )
}

function watchSession(
  kit: DeviceManagementKit,
  device: DiscoveredDevice,
): Observable<ConnectedDevice> {
  const states = new Observable<DeviceSessionState>(observer => {
    const connecting = kit.connect(device)
    connecting.then(
      sessionId => observer.add(kit.getDeviceSessionState({ sessionId }).subscribe(observer)),
      error => observer.error(error),
    )
    return () => {
      // A session that was never opened needs no end.
      connecting.then(sessionId => kit.disconnect({ sessionId })).catch(() => undefined)
    }
  })
  return states.pipe(
    map(state => ({ ...device, state })),
    startWith(device),
    catchError(() => of(device)),
  )
}
