import { expect, test } from 'vitest'
import { plugInScriptedDevice } from '#device/connect-app/plug-in-scripted-device.ts'
import { cosmosSigner } from './signer.ts'

test('the app tells its version, and whether it can be used', async () => {
  plugInScriptedDevice(apdu => (apdu === '5500000000' ? '01022501019000' : '9000'))
  const config = await cosmosSigner.context('', signer => signer.getAppConfig())
  expect(config).toEqual({ isTestMode: true, version: '2.37.1', isLocked: true })
})
