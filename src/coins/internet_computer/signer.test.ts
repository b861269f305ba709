import { expect, test } from 'vitest'
import { DeviceManagementKit } from '#device/kit/device-management-kit.ts'
import { setDeviceManagementKit } from '#device/kit/shared-kit.ts'
import { ScriptedDevice } from '#device/transports/scripted-device.ts'
import { icpSigner } from './signer.ts'

test('the app tells its version, and what else it says of itself', async () => {
  const kit = new DeviceManagementKit()
  setDeviceManagementKit(kit)
  kit.addTransport(new ScriptedDevice(apdu => `${apdu.startsWith('1100') ? '0002040701' : ''}9000`))
  const configuration = await icpSigner.context('', signer => signer.getAppConfiguration())
  expect(configuration).toEqual({ version: '2.4.7', testMode: false, locked: true })
})
