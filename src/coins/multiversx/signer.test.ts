import { expect, test } from 'vitest'
import { DeviceManagementKit } from '#device/kit/device-management-kit.ts'
import { setDeviceManagementKit } from '#device/kit/shared-kit.ts'
import { ScriptedDevice } from '#device/transports/scripted-device.ts'
import { multiversxSigner } from './signer.ts'

test('the app tells its version and its settings', async () => {
  const kit = new DeviceManagementKit()
  setDeviceManagementKit(kit)
  const device = new ScriptedDevice(apdu => (apdu === 'ed02000000' ? '0100030100169000' : '9000'))
  kit.addTransport(device)
  const config = await multiversxSigner.context('', signer => signer.getAppConfiguration())
  expect(config).toEqual({
    contractData: 1,
    accountIndex: 0,
    addressIndex: 3,
    version: '1.0.22',
  })
})
