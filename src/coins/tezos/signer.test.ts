import { expect, test } from 'vitest'
import { plugInScriptedDevice } from '#device/connect-app/plug-in-scripted-device.ts'
import { tezosSigner } from './signer.ts'

test.each([
  ['00', false],
  ['01', true],
])('an app with the flag %s signs blocks: %s', async (flag, bakingApp) => {
  plugInScriptedDevice(apdu => (apdu === '8000000000' ? `${flag}0300169000` : '6d00'))
  const version = await tezosSigner.context('', signer => signer.getVersion())
  expect(version).toEqual({ version: '3.0.22', bakingApp })
})
