import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { uint32Bytes } from '#core/derivation/derivation-path.ts'

/** A name, and what follows from a key. */
const PARTY = /^[\w-]{1,128}::([0-9a-f]{68})$/

/** Nobody's fingerprint, to estimate with before the user has named a recipient. */
export const CANTON_MAX_HEX_VALUE = 'f'.repeat(68)

export const isValidCantonAddress = (address: string): boolean => PARTY.test(address)

/** As the ledger hashes everything: the purpose stands before the content. */
export function hashFor(purpose: number, ...content: Uint8Array[]): Uint8Array {
  return sha256(concatBytes(uint32Bytes([purpose]), ...content))
}

/** SHA-256, 32 bytes: how the ledger marks a hash that can be of several kinds. */
export const MULTIHASH = Uint8Array.of(0x12, 0x20)

const KEY_PURPOSE = 12

export function fingerprintOf(publicKey: string): string {
  return bytesToHex(concatBytes(MULTIHASH, hashFor(KEY_PURPOSE, hexToBytes(publicKey))))
}

export const getFingerprint = (party: string): string => PARTY.exec(party)?.[1] ?? ''

/** Whoever names a party for the device's key could name one of its own. */
export function isPartyOfKey(party: string, publicKey: string): boolean {
  return getFingerprint(party) === fingerprintOf(publicKey)
}

/** For an account that the network does not have yet. */
export const toUnnamedParty = (publicKey: string): string => NO_NAME + fingerprintOf(publicKey)
export const isUnnamedParty = (party: string): boolean => party.startsWith(NO_NAME)
const NO_NAME = 'new::'
