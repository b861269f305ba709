import { concatBytes } from '@noble/hashes/utils.js'
import { base32nopad } from '@scure/base'

// People write a key as "G…". An address "M…" also holds a number, by which exchanges tell their
// customers apart: it stands for the account "G…" with the same key.

type StellarAddress = { key: Uint8Array; id?: bigint }

const ACCOUNT = 6 << 3
const MUXED = 12 << 3

export function readAddress(text: string): StellarAddress | undefined {
  if (!/^(?:G[A-Z2-7]{55}|M[A-Z2-7]{68})$/.test(text)) return undefined
  try {
    const bytes = base32nopad.decode(text)
    const body = bytes.subarray(0, -2)
    const [low = 0, high = 0] = checksum(body)
    if (bytes.at(-2) !== low || bytes.at(-1) !== high) return undefined
    const key = body.slice(1, 33)
    if (body[0] === ACCOUNT) return { key }
    return body[0] === MUXED ? { key, id: readNumber(body.subarray(33)) } : undefined
  } catch {
    return undefined // The last letter has more bits than bytes can take.
  }
}

export function writeAddress(key: Uint8Array): string {
  if (key.length !== 32) throw new Error(`A key of Stellar has 32 bytes, not ${key.length}`)
  const body = concatBytes(Uint8Array.of(ACCOUNT), key)
  return base32nopad.encode(concatBytes(body, checksum(body)))
}

/** The account behind any address. */
export function toAccountAddress(address: string): string {
  const found = readAddress(address)
  return found?.id === undefined ? address : writeAddress(found.key)
}

const readNumber = (bytes: Uint8Array): bigint =>
  bytes.reduce((number, byte) => (number << 8n) | BigInt(byte), 0n)

/** CRC-16 as XModem has it, the lower byte first. */
function checksum(bytes: Uint8Array): Uint8Array {
  let sum = 0
  for (const byte of bytes) {
    sum ^= byte << 8
    for (let bit = 0; bit < 8; bit++) sum = sum & 0x8000 ? (sum << 1) ^ 0x1021 : sum << 1
  }
  return Uint8Array.of(sum & 0xff, (sum >> 8) & 0xff)
}
