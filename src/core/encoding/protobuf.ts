import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'

/**
 * Fields by their number, in the order in which they are written. A list repeats its number; what is
 * undefined is left out.
 */
export type ProtobufMessage = readonly (readonly [number: number, value: ProtobufValue])[]

/** A negative number takes ten bytes. `sint` fields want theirs in zigzag already. */
export type ProtobufValue = bigint | string | Uint8Array | ProtobufMessage | undefined

/**
 * Zeros and empty texts are left out, as nodes do that write a message anew to check its signature;
 * `keepsEmpty` is for those that sign the bytes as they came.
 */
export function writeProtobuf(message: ProtobufMessage, keepsEmpty = false): Uint8Array {
  const fields = message.map(([number, value]) => {
    if (value === undefined || (!keepsEmpty && isEmpty(value))) return new Uint8Array()
    const key = BigInt(number) << 3n
    if (typeof value === 'bigint') return concatBytes(writeVarint(key), writeVarint(value))
    const data = toBytes(value, keepsEmpty)
    return concatBytes(writeVarint(key | 2n), writeVarint(BigInt(data.length)), data)
  })
  return concatBytes(...fields)
}

/** An empty message is there all the same: only its fields are not. */
const isEmpty = (value: NonNullable<ProtobufValue>) =>
  value === 0n || value === '' || (value instanceof Uint8Array && value.length === 0)

function toBytes(value: string | Uint8Array | ProtobufMessage, keepsEmpty: boolean): Uint8Array {
  if (typeof value === 'string') return utf8ToBytes(value)
  return value instanceof Uint8Array ? value : writeProtobuf(value, keepsEmpty)
}

function writeVarint(value: bigint): Uint8Array {
  const bytes: number[] = []
  let rest = BigInt.asUintN(64, value)
  for (; rest > 0x7fn; rest >>= 7n) bytes.push(Number(rest & 0x7fn) | 0x80)
  return Uint8Array.of(...bytes, Number(rest))
}

/** Texts, messages and numbers of a fixed size have `data`, all other numbers a `value`. */
export type ProtobufField = { number: number; value?: bigint; data?: Uint8Array }

/** All fields of a message, up to the first that cannot be read. */
export function* readProtobufFields(bytes: Uint8Array): Generator<ProtobufField> {
  let offset = 0
  while (offset < bytes.length) {
    const found = readField(bytes, offset)
    if (!found) return
    yield found.field
    offset = found.end
  }
}

/** The content of the first field with this number. */
export function findProtobufData(
  bytes: Uint8Array | undefined,
  number: number,
): Uint8Array | undefined {
  return findField(bytes, number)?.data
}

/** As it is written: `BigInt.asIntN(64, …)` gives what may be negative. */
export function findProtobufNumber(
  bytes: Uint8Array | undefined,
  number: number,
): bigint | undefined {
  return findField(bytes, number)?.value
}

function findField(bytes: Uint8Array | undefined, number: number): ProtobufField | undefined {
  for (const field of bytes ? readProtobufFields(bytes) : []) {
    if (field.number === number) return field
  }
  return undefined
}

type Found<Key extends string, Value> = { [key in Key]: Value } & { end: number }

const fixedSizes = new Map([
  [1n, 8n],
  [5n, 4n],
])

function readField(bytes: Uint8Array, offset: number): Found<'field', ProtobufField> | undefined {
  const key = readVarint(bytes, offset)
  if (!key) return undefined
  const [number, wireType] = [Number(key.value >> 3n), key.value & 7n]
  const size = fixedSizes.get(wireType)
  if (size === undefined && wireType !== 0n && wireType !== 2n) return undefined

  const varint = size === undefined ? readVarint(bytes, key.end) : { value: size, end: key.end }
  if (!varint) return undefined
  const { value, end: start } = varint
  if (wireType === 0n) return { field: { number, value }, end: start }
  const end = start + Number(value)
  return end <= bytes.length
    ? { field: { number, data: bytes.subarray(start, end) }, end }
    : undefined
}

/** Of 64 bits. */
const LONGEST_VARINT = 10

function readVarint(bytes: Uint8Array, offset: number): Found<'value', bigint> | undefined {
  let value = 0n
  for (let index = 0; index < LONGEST_VARINT; index++) {
    const byte = bytes[offset + index]
    if (byte === undefined) return undefined
    value |= BigInt(byte & 0x7f) << BigInt(7 * index)
    if (byte < 0x80) return { value: BigInt.asUintN(64, value), end: offset + index + 1 }
  }
  return undefined
}
