import { afterEach, expect, test, vi } from 'vitest'
import { setEnv } from '#core/env/env.ts'
import { plugInScriptedDevice } from '#device/connect-app/plug-in-scripted-device.ts'
import { concordiumSigner } from './signer.ts'

const path = "44'/919'/0'/0'/0'"
const pathBytes = '058000002c80000397800000008000000080000000'

const services = ['CAL_SERVICE_URL', 'NFT_METADATA_SERVICE'] as const

afterEach(() => {
  vi.unstubAllGlobals()
  for (const name of services) setEnv(name, '')
})

test('the app gets a proof for its challenge, and then shows the address', async () => {
  for (const name of services) setEnv(name, 'http://signing.test')
  const certificates = [{ descriptor: { data: 'ce', signatures: { prod: 'ab' } } }]
  const proof = { signedDescriptor: 'c0ffee', keyId: 'any', keyUsage: 'trusted_name' }
  const asked = vi.fn(async (url: string | URL) =>
    Response.json(String(url).includes('/certificates') ? certificates : proof),
  )
  vi.stubGlobal('fetch', asked)

  const key = 'ab'.repeat(32)
  const answers: Record<string, string> = { e001: key, e023: '0102030405060708', e040: '050600' }
  const device = plugInScriptedDevice(apdu => `${answers[apdu.slice(0, 4)] ?? ''}9000`)
  await concordiumSigner.context('', async signer => {
    expect(await signer.getAppConfiguration()).toEqual({ version: '5.6.0' })
    expect(await signer.getChallenge()).toBe('0102030405060708')
    await signer.verifyAddress(path, { address: 'account', network: 'mainnet' })
  })
  const question = `/v2/concordium/owner/${key}/account?challenge=0102030405060708&network=mainnet`
  expect(String(asked.mock.calls[0]?.[0])).toContain(question)
  expect(device.received.slice(-4)).toEqual([
    `e001010015${pathBytes}`,
    'e023000000',
    'b006040004ce1501ab',
    `e024000018${pathBytes}c0ffee`,
  ])
})
