import { sha256 } from '@noble/hashes/sha2.js'
import { createBase58check } from '@scure/base'
import { readHex } from '#core/encoding/hex.ts'

// The address book is stored as text; the device takes bytes.

export class ContactDeviceIntentInputError extends Error {
  override readonly name = 'ContactDeviceIntentInputError'
}

/** The bytes of an address, as the device knows it. */
export function toDeviceIdentifier(address: string, family: string): Uint8Array {
  return family === 'tron' ? readTronAddress(address) : readField(address, 'identifier')
}

/** Chains of other families have no number on the device. */
export function toDeviceChainId(chainId: string | number, family: string): bigint | undefined {
  if (family !== 'evm') return undefined
  try {
    return BigInt(chainId)
  } catch {
    throw new ContactDeviceIntentInputError(`chainId ${JSON.stringify(chainId)} is not an integer`)
  }
}

export function hexFieldToBytes(text: string, field: 'groupHandle' | 'proof'): Uint8Array {
  return readField(text, field)
}

function readField(text: string, field: string): Uint8Array {
  const bytes = readHex(text.replace(/^0X/, '0x'))
  if (bytes) return bytes
  throw new ContactDeviceIntentInputError(`${field} ${JSON.stringify(text)} is not valid hex`)
}

const TRON_PREFIX = 0x41
const base58check = createBase58check(sha256)

function readTronAddress(address: string): Uint8Array {
  try {
    const bytes = base58check.decode(address)
    if (bytes.length === 21 && bytes[0] === TRON_PREFIX) return bytes
  } catch {
    // Told below, as for addresses of another chain.
  }
  throw new ContactDeviceIntentInputError(
    `identifier ${JSON.stringify(address)} is not a valid Tron address`,
  )
}
