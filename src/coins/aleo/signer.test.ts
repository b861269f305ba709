import { expect, test } from 'vitest'
import { plugInScriptedDevice } from '#device/connect-app/plug-in-scripted-device.ts'
import { aleoSigner } from './signer.ts'

const path = "44'/683'/0'/0'/0'"
const pathBytes = '058000002c800002ab800000008000000080000000'

test('the app is asked for its version, for the keys of calls and for their signatures', async () => {
  const answers: Record<string, string> = { e003: '010203', e008: '02beef', e006: 'c0ffee' }
  const device = plugInScriptedDevice(apdu => `${answers[apdu.slice(0, 4)] ?? ''}9000`)
  await aleoSigner.context('', async signer => {
    expect(await signer.getAppConfig()).toEqual({ version: '1.2.3' })
    expect(await signer.getTvk(path)).toEqual(Uint8Array.of(0xbe, 0xef))
    await signer.getTvk(path, 1)
    await expect(signer.getTvk(path, 32)).rejects.toThrow('must be an integer in [1, 31]')
    expect(await signer.signNestedCall(new Uint8Array(300))).toBe('c0ffee')
  })
  const asked = device.received.filter(apdu => /^e00[368]/.test(apdu))
  expect(asked).toEqual([
    'e003000000',
    `e008000015${pathBytes}`,
    `e008010016${pathBytes}01`,
    `e0060100ff012c${'00'.repeat(253)}`,
    `e00601012f${'00'.repeat(47)}`,
  ])
})
