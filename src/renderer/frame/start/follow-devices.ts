import type { DeviceManagementKit } from '#device/kit/device-management-kit.ts'
import { getDeviceManagementKit } from '#device/kit/shared-kit.ts'
import { registerEmulatorTransport } from '#device/transports/emulator-transport.ts'
import { bootstrapMockServerTransport } from '#device/transports/mock-server-transport.ts'
import type { DiscoveredDevice } from '#device/transports/transport.ts'
import type { WebHid } from '#device/transports/web-hid.ts'
import { WebHidTransport } from '#device/transports/web-hid-transport.ts'
import { addDevice, type Device, removeDevice } from '#renderer/shell/store/devices.slice.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'

/** Keeps the store's list of devices in step with what is plugged in. */
export function followDevices({ dispatch }: Pick<AppStore, 'dispatch'>): void {
  const kit = getDeviceManagementKit()
  void addTransports(kit)

  let known: Device[] = []
  kit.listenToAvailableDevices().subscribe(found => {
    const devices = found.map(describe)
    const isIn = (list: Device[]) => (device: Device) =>
      list.some(({ deviceId }) => deviceId === device.deviceId)
    const gone = known.filter(device => !isIn(devices)(device))
    const added = devices.filter(device => !isIn(known)(device))
    known = devices
    for (const device of gone) dispatch(removeDevice(device))
    for (const device of added) dispatch(addDevice(device))
  })
}

async function addTransports(kit: DeviceManagementKit): Promise<void> {
  // Its devices stand alone: the sandbox's would be there twice, and a real one have the wrong manager.
  if (await bootstrapMockServerTransport(kit)) return
  // The desktop shell puts it there: the page's types know no WebHID.
  const { hid } = navigator as Navigator & { hid?: WebHid }
  if (hid) kit.addTransport(new WebHidTransport(hid))
  registerEmulatorTransport(kit)
}

function describe({ id, modelId, name }: DiscoveredDevice): Device {
  return { deviceId: id, modelId, deviceName: name, wired: true }
}
