import { gcm } from '@noble/ciphers/aes.js'
import { secp256k1 } from '@noble/curves/secp256k1.js'
import { hkdf } from '@noble/hashes/hkdf.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, concatBytes, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import type { KeyPair } from '#packages/wallet-sync/key-ring-protocol/signatures.ts'
import { PAIRING_WORD } from './pairing-format.ts'

/** Seals what the host says to its guest, and opens what the guest says. */
export type SessionCipher = {
  encryptMessagePayload(message: string, payload: unknown): string
  /** Fails for anything that this guest did not seal as the next payload of this message. */
  decryptMessagePayload(message: string, sealed: unknown): unknown
}

export function createSessionCipher(host: KeyPair, guestKey: Uint8Array): SessionCipher {
  const shared = secp256k1.getSharedSecret(host.privateKey, guestKey).slice(1)
  const salt = concatBytes(host.publicKey, guestKey)
  const keys = hkdf(sha256, shared, salt, utf8ToBytes(PAIRING_WORD), 64)
  const [guests, hosts] = [keys.slice(0, 32), keys.slice(32)]
  let [opened, sealed] = [0, 0]

  return {
    encryptMessagePayload(message, payload) {
      const cipher = gcm(hosts, writeNonce(sealed++), utf8ToBytes(message))
      return bytesToHex(cipher.encrypt(utf8ToBytes(JSON.stringify(payload))))
    },
    decryptMessagePayload(message, payload) {
      const cipher = gcm(guests, writeNonce(opened++), utf8ToBytes(message))
      return JSON.parse(new TextDecoder().decode(cipher.decrypt(hexToBytes(String(payload)))))
    },
  }
}

function writeNonce(count: number): Uint8Array {
  const nonce = new Uint8Array(12)
  new DataView(nonce.buffer).setUint32(8, count)
  return nonce
}
