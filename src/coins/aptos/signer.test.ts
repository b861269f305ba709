import { expect, test } from 'vitest'
import { plugInScriptedDevice } from '#device/connect-app/plug-in-scripted-device.ts'
import { aptosSigner } from './signer.ts'

test('the app tells its version, and with a key its chain code', async () => {
  const [publicKey, chainCode] = ['aa'.repeat(32), 'cc'.repeat(32)]
  const answers: Record<string, string> = {
    '5b03000000': '010203',
    '5b050000050100000001': `2120${publicKey}20${chainCode}`,
  }
  plugInScriptedDevice(apdu => (apdu in answers ? `${answers[apdu]}9000` : '6d00'))
  await aptosSigner.context('', async signer => {
    expect(await signer.getVersion()).toEqual({ version: '1.2.3' })
    expect(await signer.getAddress('1')).toMatchObject({ publicKey, chainCode })
  })
})
