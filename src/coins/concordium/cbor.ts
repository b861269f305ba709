import { numberToBytesBE } from '@noble/curves/utils.js'
import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'

// As much of CBOR as memos and movements of tokens need.

export const major = {
  unsigned: 0x00,
  negative: 0x20,
  bytes: 0x40,
  text: 0x60,
  array: 0x80,
  map: 0xa0,
  tag: 0xc0,
}

/** An item's kind and its number or length, in the shortest form. */
export function encodeCborHead(kind: number, argument: bigint | number): Uint8Array {
  const number = BigInt(argument)
  if (number < 0n) throw new Error(`CBOR argument must be non-negative, got ${number}`)
  if (number < 24n) return Uint8Array.of(kind | Number(number))
  const size = [1, 2, 4, 8].find(size => number < 1n << BigInt(8 * size))
  if (!size) throw new Error(`CBOR argument exceeds 64 bits: ${number}`)
  return Uint8Array.of(kind | (24 + Math.log2(size)), ...numberToBytesBE(number, size))
}

export function encodeCborText(text: string): Uint8Array {
  const bytes = utf8ToBytes(text)
  return concatBytes(encodeCborHead(major.text, bytes.length), bytes)
}

export const encodeCborBytes = (bytes: Uint8Array): Uint8Array =>
  concatBytes(encodeCborHead(major.bytes, bytes.length), bytes)

/** One text or whole number, as memos hold it. Anything else, or more of it, throws. */
export function decodeCborScalar(bytes: Uint8Array): string {
  if (bytes.length === 0) return ''
  const [head = 0] = bytes
  const kind = head & 0xe0
  const { value, end } = readCborArgument(bytes)
  if (kind === major.text) return readText(bytes.subarray(end), value)
  if (kind !== major.unsigned && kind !== major.negative) {
    const found = head.toString(16).padStart(2, '0')
    throw new Error(`Invalid CBOR: expected a text string or integer, got header byte 0x${found}`)
  }
  expectLength(bytes.subarray(end), 0n)
  return String(kind === major.unsigned ? value : -1n - value)
}

function readCborArgument(bytes: Uint8Array): { value: bigint; end: number } {
  const information = (bytes[0] ?? 0) & 0x1f
  if (information < 24) return { value: BigInt(information), end: 1 }
  if (information > 27) {
    throw new Error(`Invalid CBOR: unsupported additional information ${information}`)
  }
  const size = 2 ** (information - 24)
  const digits = bytes.subarray(1, 1 + size)
  if (digits.length < size)
    throw new Error(`Invalid CBOR: insufficient data for ${size}-byte value`)
  return { value: digits.reduce((sum, byte) => sum * 256n + BigInt(byte), 0n), end: 1 + size }
}

function readText(bytes: Uint8Array, length: bigint): string {
  expectLength(bytes, length)
  try {
    return new TextDecoder('utf-8', { fatal: true, ignoreBOM: true }).decode(bytes)
  } catch {
    throw new Error('Invalid CBOR: text string is not valid UTF-8')
  }
}

function expectLength({ length }: Uint8Array, expected: bigint): void {
  if (BigInt(length) === expected) return
  throw new Error(`Invalid CBOR: insufficient data (expected ${expected} bytes, got ${length})`)
}
