import { gcm } from '@noble/ciphers/aes.js'
import { concatBytes, randomBytes } from '@noble/hashes/utils.js'
import { USER_DATA_VERSION } from './wire-format.ts'

/** The key has 32 bytes. */
export function encryptUserData(key: Uint8Array, data: Uint8Array): Uint8Array {
  const nonce = randomBytes(12)
  return concatBytes(Uint8Array.of(USER_DATA_VERSION), nonce, gcm(key, nonce).encrypt(data))
}

/** Fails when the data was changed, or encrypted with another key. */
export function decryptUserData(key: Uint8Array, encrypted: Uint8Array): Uint8Array {
  if (encrypted[0] !== USER_DATA_VERSION) throw new Error('The data has an unknown form')
  return gcm(key, encrypted.subarray(1, 13)).decrypt(encrypted.subarray(13))
}
