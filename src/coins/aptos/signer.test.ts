import { expect, test } from 'vitest'
import { DeviceManagementKit } from '#device/kit/device-management-kit.ts'
import { setDeviceManagementKit } from '#device/kit/shared-kit.ts'
import { ScriptedDevice } from '#device/transports/scripted-device.ts'
import { aptosSigner } from './signer.ts'

test('the app tells its version, and with a key its chain code', async () => {
  const [publicKey, chainCode] = ['aa'.repeat(32), 'cc'.repeat(32)]
  const answers: Record<string, string> = {
    '5b03000000': '010203',
    '5b050000050100000001': `2120${publicKey}20${chainCode}`,
  }
  const kit = new DeviceManagementKit()
  setDeviceManagementKit(kit)
  kit.addTransport(new ScriptedDevice(apdu => (apdu in answers ? `${answers[apdu]}9000` : '6d00')))
  await aptosSigner.context('', async signer => {
    expect(await signer.getVersion()).toEqual({ version: '1.2.3' })
    expect(await signer.getAddress('1')).toMatchObject({ publicKey, chainCode })
  })
})
