import { secp256k1 } from '@noble/curves/secp256k1.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { expect, test, vi } from 'vitest'
import { openApp } from '#sandbox/device/opened-app.ts'
import { apps } from '#sandbox/families/bitcoin/app/apps.ts'
import { createBitcoinDeviceApp } from './create-device-app.ts'
import { PolicyTransportClient } from './policy/policy-transport-client.ts'

async function open(name: string, currency = 'bitcoin') {
  const { transport, shown } = await openApp(apps, name)
  const exchange = vi.spyOn(transport, 'exchange')
  return { app: createBitcoinDeviceApp({ transport, currency }), shown, exchange }
}

/** As other wallets give them for the first phrase of the BIP-39 test vectors. */
const xpub =
  'xpub6BosfCnifzxcFwrSzQiqu2DBVTshkCXacvNsWGYJVVhhawA7d4R5WSWGFNbi8Aw6ZRc1brxMyWMzG3DSSSSoekkudhUd9yLb6qx39T9nMdj'
const publicKey = '03aaeb52dd7494c361049de67cc680e83ebcbbbdbeb13637d92cd845f70308af5e'
const addresses = {
  legacy: ["44'/0'/0'/0/0", '1LqBGSKuX5yYUonjxT5qGfpUsXKYYWeabA'],
  p2sh: ["49'/0'/0'/0/0", '37VucYSaXLCAsxYyAPfbSi9eh4iEcbShgf'],
  bech32: ["84'/0'/0'/0/0", 'bc1qcr8te4kr609gcawutmrza0j4xv80jy8z306fyu'],
  bech32m: ["86'/0'/0'/0/0", 'bc1p5cyxnuxmeuwuvkwfem96lqzszd02n6xdcjrs20cac6yqjjwudpxqkedrcr'],
} as const

/** The sandbox's apps speak one protocol each, so these also show that the right one is chosen. */
test.each([
  ['Bitcoin@2.1.0', ['p2sh', 'bech32', 'bech32m']],
  ['Bitcoin@2.0.9', ['p2sh', 'bech32']],
] as const)('%s gives keys and addresses', async (name, formats) => {
  const { app, shown } = await open(name)
  expect(await app.getWalletXpub({ path: "44'/0'/0'", xpubVersion: 0x0488b21e })).toBe(xpub)

  const [path, address] = addresses.legacy
  const key = await app.getWalletPublicKey(path, { verify: true })
  expect(key).toMatchObject({ bitcoinAddress: address, publicKey: expect.stringMatching(/^04/) })
  expect(secp256k1.Point.fromHex(key.publicKey).toHex(true)).toBe(publicKey)
  expect(shown).toEqual([address])
  for (const format of formats) {
    const [path, bitcoinAddress] = addresses[format]
    expect(await app.getWalletPublicKey(path, { format })).toMatchObject({ bitcoinAddress })
  }
})

test.each([
  ['Qtum@3.0.0', 'qtum', "2301'"],
  ['Qtum@2.9.9', 'qtum', "2301'"],
  ['Litecoin', 'litecoin', "2'"],
])('%s is asked in its own protocol', async (name, currency, coin) => {
  const { app } = await open(name, currency)
  const { chainCode } = await app.getWalletPublicKey(`44'/${coin}/0'/0/0`)
  expect(chainCode).toHaveLength(64)
})

/** In the first message `s` begins with a zero byte, in the second `r`; the last comes in pieces. */
test.each(
  ['Bitcoin', 'Bitcoin@2.0.9'].flatMap(name =>
    ['message 10', 'message 250', 'Ich weiß, dass ich nichts weiß. '.repeat(5)].map(message => ({
      name,
      message,
    })),
  ),
)('$name signs "$message"', async ({ name, message }) => {
  const { app, shown } = await open(name)
  const text = utf8ToBytes(message)
  const { v, r, s } = await app.signMessage(addresses.legacy[0], bytesToHex(text))
  expect(shown).toEqual([message])

  const prefix = utf8ToBytes('\x18Bitcoin Signed Message:\n')
  const hash = sha256(sha256(concatBytes(prefix, Uint8Array.of(text.length), text)))
  const signature = secp256k1.Signature.fromHex(r + s, 'compact').addRecoveryBit(v)
  expect(signature.recoverPublicKey(hash).toHex(true)).toBe(publicKey)
})

test('what is no signature is not taken for one', async () => {
  const { app } = await open('Bitcoin')
  const signMessage = vi.spyOn(PolicyTransportClient.prototype, 'signMessage')
  signMessage.mockResolvedValueOnce('IBaU')
  await expect(app.signMessage(addresses.legacy[0], '00')).rejects.toThrow('no signature')
  signMessage.mockRestore()
})

test('an account has a key but no address', async () => {
  const { app } = await open('Bitcoin')
  expect(await app.getWalletPublicKey("44'/0'/0'")).toMatchObject({ bitcoinAddress: '' })
})

test('what the device cannot do is refused before it is asked', async () => {
  const [newer, older] = [await open('Bitcoin'), await open('Litecoin', 'litecoin')]
  const foreignPath = newer.app.getWalletPublicKey("84'/0'")
  await expect(foreignPath).rejects.toThrow("non-standard path: 84'/0'")
  expect(newer.exchange).toHaveBeenCalledTimes(1) // for the name of the app

  const taproot = older.app.getWalletPublicKey("86'/2'/0'/0/0", { format: 'bech32m' })
  await expect(taproot).rejects.toThrow('Unsupported address format bech32m')
  const options = { accountPath: "84'/2'/0'", addressFormat: 'bech32', lastPlaces: [] } as const
  const psbt = older.app.signPsbtBuffer(new Uint8Array(), options)
  await expect(psbt).rejects.toThrow(TypeError)
  expect(older.exchange).not.toHaveBeenCalled()
})

test('who has an app from before Taproot and PSBTs is told to update it', async () => {
  const { app } = await open('Bitcoin@2.0.9')
  const update = { name: 'UpdateYourApp', managerAppName: 'Bitcoin' }
  const [path] = addresses.bech32m
  await expect(app.getWalletPublicKey(path, { format: 'bech32m' })).rejects.toMatchObject(update)
  const options = { accountPath: "84'/0'/0'", addressFormat: 'bech32', lastPlaces: [] } as const
  await expect(app.signPsbtBuffer(new Uint8Array(), options)).rejects.toMatchObject(update)
})

test('keys of another chain are refused', async () => {
  const { app } = await open('Bitcoin')
  const request = app.getWalletXpub({ path: "44'/0'/0'", xpubVersion: 0x043587cf })
  await expect(request).rejects.toThrow('Expected xpub version 70617039 doesn')
})
