import { expect, test } from 'vitest'
import { plugInScriptedDevice } from '#device/connect-app/plug-in-scripted-device.ts'
import { multiversxSigner } from './signer.ts'

test('the app tells its version and its settings', async () => {
  plugInScriptedDevice(apdu => (apdu === 'ed02000000' ? '0100030100169000' : '9000'))
  const config = await multiversxSigner.context('', signer => signer.getAppConfiguration())
  expect(config).toEqual({
    contractData: 1,
    accountIndex: 0,
    addressIndex: 3,
    version: '1.0.22',
  })
})
