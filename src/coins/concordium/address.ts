import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { createBase58check } from '@scure/base'

const base58check = createBase58check(sha256)

const VERSION = 1
const TEXT_LENGTH = 50
const LENGTH = 32
/** The rest tells an account's aliases apart. */
const ACCOUNT_LENGTH = 29

/** The 32 bytes of an account's address. */
export function decodeAddress(text: string): Uint8Array {
  if (text.length !== TEXT_LENGTH) throw new Error(`Address must be ${TEXT_LENGTH} characters`)
  const [version, ...bytes] = base58check.decode(text)
  if (version !== VERSION) throw new Error('Invalid address version')
  if (bytes.length !== LENGTH) throw new Error(`Address must be ${LENGTH} bytes`)
  return Uint8Array.from(bytes)
}

export function encodeAddress(bytes: Uint8Array): string {
  if (bytes.length !== LENGTH) throw new Error(`Address buffer must be ${LENGTH} bytes`)
  return base58check.encode(concatBytes(Uint8Array.of(VERSION), bytes))
}

export function isAddress(text: string): boolean {
  try {
    decodeAddress(text)
    return true
  } catch {
    return false
  }
}

/** Whoever is paid under an alias gets the money on the one account that it stands for. */
export function isSameAccount(address: string, other: string): boolean {
  if (address === other) return true
  if (!isAddress(address) || !isAddress(other)) return false
  const [account, otherAccount] = [address, other].map(text =>
    bytesToHex(decodeAddress(text).subarray(0, ACCOUNT_LENGTH)),
  )
  return account === otherAccount
}

/** The account that a credential opens. */
export const addressOfCredential = (credId: string): string =>
  encodeAddress(sha256(hexToBytes(credId)))

/** What stands in place of the address until somebody has opened an account for the key. */
export const isPublicKey = (text: string): boolean => /^[0-9a-f]{64}$/.test(text)
