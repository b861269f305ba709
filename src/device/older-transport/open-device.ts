import { filter, firstValueFrom, map, takeUntil, timer } from 'rxjs'
import { CantOpenDevice } from '#core/errors/device-errors.ts'
import { RECONNECTION_WINDOW } from '../kit/device-link.ts'
import type { DeviceManagementKit } from '../kit/device-management-kit.ts'
import type { DiscoveredDevice } from '../transports/transport.ts'

export type OpenDeviceOptions = {
  /** Milliseconds to wait for a device to be plugged in. */
  openTimeoutMs?: number
  matchDeviceByName?: string
}

/**
 * Most callers name no device: they mean the one that is there, above all the one in use. Resolves
 * with the id of a session that needs its `disconnect`.
 */
export async function openDevice(
  kit: DeviceManagementKit,
  deviceId: string,
  { openTimeoutMs = RECONNECTION_WINDOW, matchDeviceByName }: OpenDeviceOptions = {},
): Promise<string> {
  const choose = (devices: DiscoveredDevice[]) => {
    const named = matchDeviceByName
      ? devices.filter(({ name }) => name === matchDeviceByName)
      : devices
    return named.find(({ id }) => id === deviceId) ?? named[0]
  }
  const device =
    choose(kit.listConnectedDevices()) ??
    (await firstValueFrom(
      kit.listenToAvailableDevices().pipe(
        map(choose),
        filter(found => found !== undefined),
        takeUntil(timer(openTimeoutMs)),
      ),
      { defaultValue: undefined },
    ))
  if (!device) throw new CantOpenDevice('No device is connected')
  try {
    return await kit.connect(device)
  } catch (error) {
    throw new CantOpenDevice(undefined, {}, { cause: error })
  }
}
