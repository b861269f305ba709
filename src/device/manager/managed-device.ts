import { getEnv } from '#core/env/env.ts'
import type { DeviceQuery } from './manager-protocol.ts'

export const MANAGER_CLIENT_VERSION = '38.5.0'

/** What the manager service needs of a device info to find the device's apps and firmware. */
export type ManagedDevice = { targetId: number; version: string }

export function toDeviceQuery(
  { targetId, version }: ManagedDevice,
  clientVersion = MANAGER_CLIENT_VERSION,
): DeviceQuery {
  return {
    targetId: String(targetId),
    firmware: version,
    provider: String(getEnv('FORCE_PROVIDER')),
    clientVersion,
  }
}
