import { bytesToNumberLE } from '@noble/curves/utils.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { base58 } from '@scure/base'
import { DecoderError, kinds } from './type-pool.ts'

export type Value = number | bigint | boolean | string | Uint8Array
/** What was read, and where the rest begins. */
export type Read<Result> = { value: Result; end: number }

type Convert = (bytes: Uint8Array) => Value
type Primitive = { width: number; convert: Convert }

const view = (bytes: Uint8Array) => new DataView(bytes.buffer, bytes.byteOffset, bytes.length)
const unsigned: Convert = bytes => shrink(bytesToNumberLE(bytes), bytes)
const signed: Convert = bytes =>
  shrink(BigInt.asIntN(8 * bytes.length, bytesToNumberLE(bytes)), bytes)
const shrink = (value: bigint, { length }: Uint8Array) => (length > 4 ? value : Number(value))
const truth: Convert = bytes => bytes.some(byte => byte !== 0)

const widths = [1, 2, 4, 8, 16]
const primitives: Record<number, Primitive> = {
  ...Object.fromEntries(widths.map((width, at) => [0x01 + at, { width, convert: unsigned }])),
  ...Object.fromEntries(widths.map((width, at) => [0x06 + at, { width, convert: signed }])),
  ...Object.fromEntries([1, 2, 4].map((width, at) => [0x0e + at, { width, convert: truth }])),
  [kinds.F32]: { width: 4, convert: bytes => view(bytes).getFloat32(0, true) },
  [kinds.F64]: { width: 8, convert: bytes => view(bytes).getFloat64(0, true) },
  [kinds.PUBKEY_32]: { width: 32, convert: bytes => base58.encode(bytes) },
}

/** Undefined for whatever is built from other types, or has no fixed length. */
export const findPrimitive = (kind: number): Primitive | undefined => primitives[kind]

export const toHexKind = (kind: number): string => kind.toString(16).padStart(2, '0')

export function readPrimitive(data: Uint8Array, offset: number, kind: number): Read<Value> {
  if (kind === kinds.SHORT_U16) return readShort(data, offset)
  const primitive = findPrimitive(kind)
  if (!primitive) throw new DecoderError(`unknown primitive kind 0x${toHexKind(kind)}`)
  const end = offset + primitive.width
  if (end > data.length) {
    const what = kind === kinds.PUBKEY_32 ? 'PUBKEY_32' : `primitive (kind=0x${kind.toString(16)})`
    throw new DecoderError(`truncated ${what}`)
  }
  return { value: primitive.convert(data.subarray(offset, end)), end }
}

/** A length, a flag, or which of several values follows. */
export function readUnsigned(data: Uint8Array, offset: number, kind: number): Read<number> {
  if (kind === kinds.SHORT_U16) return readShort(data, offset)
  const name = `kind=0x${kind.toString(16)}`
  if (kind < kinds.U8 || kind > kinds.U128) {
    throw new DecoderError(`unsigned read not supported for kind 0x${toHexKind(kind)}`)
  }
  const end = offset + (findPrimitive(kind)?.width ?? 0)
  if (end > data.length) throw new DecoderError(`truncated unsigned read (${name})`)
  const value = Number(bytesToNumberLE(data.subarray(offset, end)))
  if (!Number.isSafeInteger(value)) {
    throw new DecoderError(`unsigned value too large to represent (${name})`)
  }
  return { value, end }
}

function readShort(data: Uint8Array, offset: number): Read<number> {
  let value = 0
  for (let index = 0; index < 3; index++) {
    const byte = data[offset + index]
    if (byte === undefined) throw new DecoderError('truncated SHORT_U16')
    value += (byte & 0x7f) << (7 * index)
    if (byte < 0x80) return { value, end: offset + index + 1 }
  }
  throw new DecoderError('overlong SHORT_U16 varint')
}

const HEXADECIMAL = 1

export function decodeString(bytes: Uint8Array, encoding: number): string {
  return encoding === HEXADECIMAL ? bytesToHex(bytes) : new TextDecoder().decode(bytes)
}
