import { createDecipheriv, createECDH, hkdfSync } from 'node:crypto'
import { sha256 } from '@noble/hashes/sha2.js'
import { base58check } from '@scure/base'
import { expect, it } from 'vitest'
import { toIndexArray, toPathText } from './derivation-path.ts'
import { randomKeypair } from './signatures.ts'
import {
  deriveStreamKey,
  getGroupKey,
  makeStreamKey,
  openStreamKey,
  sealStreamKey,
} from './stream-key.ts'
import { encryptUserData } from './user-data.ts'

// From the standard BIP-32: the master key of each vector, and one of its children.
const vectors = [
  [
    'xprv9s21ZrQH143K3QTDL4LXw2F7HEK3wJUD2nW2nRk4stbPy6cq3jPPqjiChkVvvNKmPGJxWUtg6LnF5kejMRNNU3TGtRBeJgk33yuGBxrMPHi',
    "m/0'/1/2'/2/1000000000",
    'xprvA41z7zogVVwxVSgdKUHDy1SKmdb533PjDz7J6N6mV6uS3ze1ai8FHa8kmHScGpWmj4WggLyQjgPie1rFSruoUihUZREPSL39UNdE3BBDu76',
  ],
  [
    'xprv9s21ZrQH143K31xYSDQpPDxsXRTUcvj2iNHm5NUtrGiGG5e2DtALGdso3pGz6ssrdK4PFmM8NSpSBHNqPqm55Qn3LqFtT2emdEXVYsCzC2U',
    "m/0/2147483647'/1/2147483646'/2",
    'xprvA2nrNbFZABcdryreWet9Ea4LvTJcGsqrMzxHx98MMrotbir7yrKCEXw7nadnHM8Dq38EGfSh6dqA9QWTyefMLEcBYJUuekgW4BYPJcr9E7j',
  ],
] as const

it.each(vectors)('derives the keys of streams as the standard does', (master, path, child) => {
  const read = (extendedKey: string) => {
    const bytes = base58check(sha256).decode(extendedKey)
    return Uint8Array.of(...bytes.slice(46), ...bytes.slice(13, 45))
  }
  expect(deriveStreamKey(read(master), toIndexArray(path))).toEqual(read(child))
  expect(toPathText(toIndexArray(path))).toBe(path)
})

it('reads the path of the root as no step at all', () => {
  expect(toIndexArray('m/')).toEqual([])
  expect(toIndexArray('0h/5')).toEqual([0x80000000, 5])
  expect(() => toIndexArray('m/x')).toThrow('no index')
})

it('seals a key in a way that other programs open', () => {
  const [recipient, streamKey] = [randomKeypair(), makeStreamKey()]
  const sealed = sealStreamKey(streamKey, recipient.publicKey)

  const ecdh = createECDH('secp256k1')
  ecdh.setPrivateKey(recipient.privateKey)
  const shared = ecdh.computeSecret(sealed.ephemeralPublicKey)
  const salt = Buffer.concat([sealed.ephemeralPublicKey, recipient.publicKey])
  const info = Buffer.concat([Buffer.from('key ring stream key\0'), getGroupKey(streamKey)])
  const key = Buffer.from(hkdfSync('sha256', shared, salt, info, 32))
  const cipher = createDecipheriv('aes-256-cbc', key, sealed.initializationVector)
  cipher.setAutoPadding(false)
  const opened = Buffer.concat([cipher.update(sealed.encryptedXpriv), cipher.final()])
  expect(new Uint8Array(opened)).toEqual(streamKey)

  // A member could publish any key to the next one.
  const groupKey = getGroupKey(makeStreamKey())
  expect(() => openStreamKey(sealed, groupKey, recipient)).toThrow('not the key of the stream')
})

it("encrypts members' data in a way that other programs open", () => {
  const key = makeStreamKey().slice(0, 32)
  const data = new TextEncoder().encode('what members share')
  const encrypted = encryptUserData(key, data)
  const cipher = createDecipheriv('aes-256-gcm', key, encrypted.subarray(1, 13))
  cipher.setAuthTag(encrypted.subarray(-16))
  const opened = Buffer.concat([cipher.update(encrypted.subarray(13, -16)), cipher.final()])
  expect(opened.toString()).toBe('what members share')
})
