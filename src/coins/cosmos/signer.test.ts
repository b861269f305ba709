import { expect, test } from 'vitest'
import { DeviceManagementKit } from '#device/kit/device-management-kit.ts'
import { setDeviceManagementKit } from '#device/kit/shared-kit.ts'
import { ScriptedDevice } from '#device/transports/scripted-device.ts'
import { cosmosSigner } from './signer.ts'

test('the app tells its version, and whether it can be used', async () => {
  const kit = new DeviceManagementKit()
  setDeviceManagementKit(kit)
  const device = new ScriptedDevice(apdu => (apdu === '5500000000' ? '01022501019000' : '9000'))
  kit.addTransport(device)
  const config = await cosmosSigner.context('', signer => signer.getAppConfig())
  expect(config).toEqual({ isTestMode: true, version: '2.37.1', isLocked: true })
})
