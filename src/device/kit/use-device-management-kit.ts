import type { DeviceManagementKit } from './device-management-kit.ts'
import { getDeviceManagementKit } from './shared-kit.ts'

export function useDeviceManagementKit(): DeviceManagementKit {
  return getDeviceManagementKit()
}
