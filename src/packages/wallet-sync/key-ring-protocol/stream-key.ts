import { cbc } from '@noble/ciphers/aes.js'
import { secp256k1 } from '@noble/curves/secp256k1.js'
import { hkdf } from '@noble/hashes/hkdf.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, concatBytes, randomBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { HDKey } from '@scure/bip32'
import { type KeyPair, randomKeypair } from './signatures.ts'
import { STREAM_KEY_WORD } from './wire-format.ts'

/** As it travels in the commands of a block. */
export type SealedStreamKey = {
  initializationVector: Uint8Array
  encryptedXpriv: Uint8Array
  ephemeralPublicKey: Uint8Array
}

/** A private key and its chain code, 64 bytes. */
export function makeStreamKey(): Uint8Array {
  return concatBytes(randomKeypair().privateKey, randomBytes(32))
}

export function getGroupKey(streamKey: Uint8Array): Uint8Array {
  return secp256k1.getPublicKey(streamKey.subarray(0, 32))
}

/** The key of the stream that stands at the path, counted from the one that has this key. */
export function deriveStreamKey(streamKey: Uint8Array, path: readonly number[]): Uint8Array {
  const [privateKey, chainCode] = [streamKey.slice(0, 32), streamKey.slice(32)]
  const child = path.reduce(
    (node, index) => node.deriveChild(index),
    new HDKey({ privateKey, chainCode }),
  )
  return concatBytes(child.privateKey as Uint8Array, child.chainCode as Uint8Array)
}

export function sealStreamKey(streamKey: Uint8Array, recipient: Uint8Array): SealedStreamKey {
  const ephemeral = randomKeypair()
  const initializationVector = randomBytes(16)
  const groupKey = getGroupKey(streamKey)
  const key = agreeOnKey(ephemeral.privateKey, recipient, {
    ephemeralPublicKey: ephemeral.publicKey,
    recipient,
    groupKey,
  })
  const encryptedXpriv = unpadded(key, initializationVector).encrypt(streamKey)
  return { initializationVector, encryptedXpriv, ephemeralPublicKey: ephemeral.publicKey }
}

export function openStreamKey(
  { initializationVector, encryptedXpriv, ephemeralPublicKey }: SealedStreamKey,
  groupKey: Uint8Array,
  { privateKey, publicKey: recipient }: KeyPair,
): Uint8Array {
  const parties = { ephemeralPublicKey, recipient, groupKey }
  const key = agreeOnKey(privateKey, ephemeralPublicKey, parties)
  const streamKey = unpadded(key, initializationVector).decrypt(encryptedXpriv)
  // Any member may publish the key, and could publish another one.
  if (streamKey.length !== 64 || !isKeyOf(groupKey, streamKey)) {
    throw new Error('The published key is not the key of the stream')
  }
  return streamKey
}

function isKeyOf(groupKey: Uint8Array, streamKey: Uint8Array): boolean {
  if (!secp256k1.utils.isValidSecretKey(streamKey.subarray(0, 32))) return false
  return bytesToHex(getGroupKey(streamKey)) === bytesToHex(groupKey)
}

type Parties = { ephemeralPublicKey: Uint8Array; recipient: Uint8Array; groupKey: Uint8Array }

function agreeOnKey(
  privateKey: Uint8Array,
  otherPublicKey: Uint8Array,
  { ephemeralPublicKey, recipient, groupKey }: Parties,
): Uint8Array {
  const shared = secp256k1.getSharedSecret(privateKey, otherPublicKey).slice(1)
  const salt = concatBytes(ephemeralPublicKey, recipient)
  return hkdf(sha256, shared, salt, concatBytes(utf8ToBytes(STREAM_KEY_WORD), groupKey), 32)
}

function unpadded(key: Uint8Array, initializationVector: Uint8Array) {
  return cbc(key, initializationVector, { disablePadding: true })
}
