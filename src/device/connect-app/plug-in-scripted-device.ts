import { DeviceManagementKit } from '../kit/device-management-kit.ts'
import { setDeviceManagementKit } from '../kit/shared-kit.ts'
import { type ApduScript, ScriptedDevice } from '../transports/scripted-device.ts'

/** For tests: the only device that the wallet finds answers by a script. */
export function plugInScriptedDevice(answer: ApduScript): ScriptedDevice {
  const kit = new DeviceManagementKit()
  setDeviceManagementKit(kit)
  const device = new ScriptedDevice(answer)
  kit.addTransport(device)
  return device
}
