import { from, timer } from 'rxjs'
import type { EventStreamTools } from '#core/async/event-stream.ts'
import { DisconnectedDeviceDuringOperation } from '#core/errors/device-errors.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { DeviceStepEvent } from '../connect-app/device-job.ts'
import { type DeviceInfo, getDeviceInfo } from '../device-access/os-requests.ts'
import { isDisconnectError } from '../device-access/transport-errors.ts'
import { withDevice } from '../device-access/with-device.ts'

const POLLING_INTERVAL = 500
const OPENING_TIMEOUT = 5000
/** A restart with new firmware takes its time. Nobody hurries a user who types the PIN. */
const RESTART_TIMEOUT = 60_000

export type DeviceMode = 'system' | 'installer' | 'bootloader'

export function getDeviceMode({ isBootloader, isOSU }: DeviceInfo): DeviceMode {
  if (isBootloader) return 'bootloader'
  return isOSU ? 'installer' : 'system'
}

/**
 * Waits until the device has left the mode in which it was told to restart. It is another device for
 * the transports then: with a new id, and a new session.
 */
export async function followRestart(
  { emit, follow }: EventStreamTools<DeviceStepEvent>,
  previousMode: DeviceMode,
): Promise<DeviceInfo> {
  const open = withDevice('', { openTimeoutMs: OPENING_TIMEOUT })
  let end = Date.now() + RESTART_TIMEOUT
  while (Date.now() < end) {
    try {
      const device = await follow(open(transport => from(getDeviceInfo(transport))))
      if (getDeviceMode(device) !== previousMode) return device
    } catch (error) {
      if (isErrorNamed(error, 'LockedDeviceError')) {
        emit({ type: 'lockedDevice' })
        end = Date.now() + RESTART_TIMEOUT
      } else if (!isAway(error)) throw error
    }
    await follow(timer(POLLING_INTERVAL))
  }
  throw new DisconnectedDeviceDuringOperation()
}

function isAway(error: unknown): boolean {
  return isErrorNamed(error, 'CantOpenDevice') || isDisconnectError(error)
}
