import { expect, test } from 'vitest'
import { DeviceManagementKit } from '#device/kit/device-management-kit.ts'
import { setDeviceManagementKit } from '#device/kit/shared-kit.ts'
import { ScriptedDevice } from '#device/transports/scripted-device.ts'
import { aptosSigner } from './signer.ts'

test('the app tells its version', async () => {
  const kit = new DeviceManagementKit()
  setDeviceManagementKit(kit)
  kit.addTransport(new ScriptedDevice(apdu => (apdu === '5b03000000' ? '0102039000' : '6d00')))
  const version = await aptosSigner.context('', signer => signer.getVersion())
  expect(version).toEqual({ version: '1.2.3' })
})
