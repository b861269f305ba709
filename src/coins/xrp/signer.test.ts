import { expect, test } from 'vitest'
import { plugInScriptedDevice } from '#device/connect-app/plug-in-scripted-device.ts'
import { xrpSignerModule } from './signer.ts'

const path = "44'/144'/0'/0/0"
const pathBytes = '058000002c80000090800000000000000000000000'

test('the app is asked for its version, a chain code, and keys of either curve', async () => {
  const key = '02beef0172'
  const answers: Record<string, string> = {
    e0020040: key,
    e0020081: key + 'cc'.repeat(32),
    e0040080: 'c0ffee',
    e0060000: '00010203',
  }
  const device = plugInScriptedDevice(apdu => `${answers[apdu.slice(0, 8)] ?? ''}9000`)
  await xrpSignerModule.context('', async signer => {
    expect(await signer.getAppConfiguration()).toEqual({ version: '1.2.3' })
    expect(await signer.getAddress(path)).toEqual({ publicKey: 'beef', address: 'r' })
    const other = await signer.getAddress(path, { ed25519: true, chainCode: true })
    expect(other).toEqual({ publicKey: 'beef', address: 'r', chainCode: 'cc'.repeat(32) })
    expect(await signer.signTransaction(path, '1200', { ed25519: true })).toBe('c0ffee')
  })
  expect(device.received.filter(apdu => /^e00[246]/.test(apdu))).toEqual([
    'e006000000',
    `e002004015${pathBytes}`,
    `e002008115${pathBytes}`,
    `e004008017${pathBytes}1200`,
  ])
})
