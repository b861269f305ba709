import { DeviceManagementKit } from './device-management-kit.ts'

let kit = new DeviceManagementKit()

/** The process's one kit. The start-up adds the transports to it. */
export function getDeviceManagementKit(): DeviceManagementKit {
  return kit
}

export function setDeviceManagementKit(replacement: DeviceManagementKit): void {
  kit = replacement
}
