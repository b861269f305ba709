import { expect, test } from 'vitest'
import { plugInScriptedDevice } from '#device/connect-app/plug-in-scripted-device.ts'
import { icpSigner } from './signer.ts'

test('the app tells its version, and what else it says of itself', async () => {
  plugInScriptedDevice(apdu => `${apdu.startsWith('1100') ? '0002040701' : ''}9000`)
  const configuration = await icpSigner.context('', signer => signer.getAppConfiguration())
  expect(configuration).toEqual({ version: '2.4.7', testMode: false, locked: true })
})
