import { expect, test } from 'vitest'
import { DeviceManagementKit } from '#device/kit/device-management-kit.ts'
import { setDeviceManagementKit } from '#device/kit/shared-kit.ts'
import { ScriptedDevice } from '#device/transports/scripted-device.ts'
import { tezosSigner } from './signer.ts'

test.each([
  ['00', false],
  ['01', true],
])('an app with the flag %s signs blocks: %s', async (flag, bakingApp) => {
  const kit = new DeviceManagementKit()
  setDeviceManagementKit(kit)
  kit.addTransport(
    new ScriptedDevice(apdu => (apdu === '8000000000' ? `${flag}0300169000` : '6d00')),
  )
  const version = await tezosSigner.context('', signer => signer.getVersion())
  expect(version).toEqual({ version: '3.0.22', bakingApp })
})
