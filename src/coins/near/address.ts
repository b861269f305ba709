import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { base58 } from '@scure/base'

const KEY_PREFIX = 'ed25519:'

/** An account without a name has the hexadecimal form of its key as its id. */
export const isImplicitNearAccount = (id: string): boolean => !id.includes('.')

export const isValidNearAddress = (id: string): boolean =>
  isImplicitNearAccount(id)
    ? /^[0-9a-f]{64}$/.test(id)
    : id.split('.').every(part => /^[a-z\d]+([-_][a-z\d]+)*$/.test(part))

/** As nodes write keys. */
export const writePublicKey = (key: Uint8Array): string => KEY_PREFIX + base58.encode(key)

export function readPublicKey(text: string): Uint8Array {
  const key = text.startsWith(KEY_PREFIX) ? base58.decode(text.slice(KEY_PREFIX.length)) : undefined
  if (key?.length !== 32) throw new Error(`Near: ${text} is no ed25519 key`)
  return key
}

export const toImplicitAccount = (key: Uint8Array): string => bytesToHex(key)

export const keyOfImplicitAccount = (id: string): string => writePublicKey(hexToBytes(id))
