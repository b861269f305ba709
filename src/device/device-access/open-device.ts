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
  const choose = (available: DiscoveredDevice[]) => {
    const devices = [...kit.listConnectedDevices(), ...available].filter(
      ({ name }) => !matchDeviceByName || name === matchDeviceByName,
    )
    return devices.find(({ id }) => id === deviceId) ?? devices[0]
  }
  const chosen = kit.listenToAvailableDevices().pipe(
    map(choose),
    filter(device => device !== undefined),
    takeUntil(timer(openTimeoutMs)),
  )
  const device = await firstValueFrom(chosen, { defaultValue: undefined })
  if (!device) throw new CantOpenDevice('No device is connected')
  try {
    return await kit.connect(device)
  } catch (error) {
    throw new CantOpenDevice(undefined, {}, { cause: error })
  }
}
