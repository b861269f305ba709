import { expect, test } from 'vitest'
import { plugInScriptedDevice } from '#device/connect-app/plug-in-scripted-device.ts'
import { iconSigner } from './signer.ts'

test('the app is asked for its version and for a chain code', async () => {
  const chainCode = 'cc'.repeat(32)
  const answers: Record<string, string> = {
    e0060000: '010304',
    e0020000: '02beef026878',
    e0020001: `02beef026878${chainCode}`,
  }
  plugInScriptedDevice(apdu => `${answers[apdu.slice(0, 8)] ?? ''}9000`)
  await iconSigner.context('', async signer => {
    const version = { majorVersion: 1, minorVersion: 3, patchVersion: 4 }
    expect(await signer.getAppConfiguration()).toEqual(version)
    const address = { publicKey: 'beef', address: 'hx' }
    expect(await signer.getAddress('1')).toEqual(address)
    expect(await signer.getAddress('1', { chainCode: true })).toEqual({ ...address, chainCode })
  })
})
