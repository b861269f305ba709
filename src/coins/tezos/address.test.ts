import { p256 } from '@noble/curves/nist.js'
import { secp256k1 } from '@noble/curves/secp256k1.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { b58Encode, getPkhfromPk, PrefixV2 } from '@taquito/utils'
import { expect, test } from 'vitest'
import { isTezosAddress, normalizePublicKey, toAddress } from './address.ts'

const secret = new Uint8Array(32).fill(7)
const plain = '5a'.repeat(32)

type Key = [kind: string, fromDevice: string, key: string, prefix: PrefixV2]

const compress = (kind: string, curve: typeof p256, prefix: PrefixV2): Key => [
  kind,
  bytesToHex(curve.getPublicKey(secret, false)),
  bytesToHex(curve.getPublicKey(secret)),
  prefix,
]

test.each<Key>([
  ['tz1', `02${plain}`, plain, PrefixV2.Ed25519PublicKey],
  ['tz1', plain, plain, PrefixV2.Ed25519PublicKey],
  compress('tz2', secp256k1, PrefixV2.Secp256k1PublicKey),
  compress('tz3', p256, PrefixV2.P256PublicKey),
])(
  'a key of %s is written as the chain’s library does, and so is its address',
  (kind, device, key, prefix) => {
    const written = b58Encode(key, prefix)
    expect(normalizePublicKey(device, kind)).toBe(written)
    expect(normalizePublicKey(written, kind)).toBe(written)
    const address = getPkhfromPk(written)
    expect(toAddress(written)).toBe(address)
    expect(isTezosAddress(address)).toBe(true)
    expect(isTezosAddress(address.replace(/.$/, last => (last === 'a' ? 'b' : 'a')))).toBe(false)
  },
)

test('what is no key gives none', () => {
  for (const key of [undefined, '', 'xyz', plain.slice(2)]) {
    expect(normalizePublicKey(key, 'tz1')).toBeUndefined()
  }
})
