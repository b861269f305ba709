import { concatBytes } from '@noble/hashes/utils.js'
import { FieldType } from './wire-format.ts'

export type Field = { type: number; value: Uint8Array }

const decodeText = (bytes: Uint8Array) =>
  new TextDecoder('utf-8', { fatal: true, ignoreBOM: true }).decode(bytes)

export function writeField(type: number, value: Uint8Array): Uint8Array {
  if (value.length > 0xffff) throw new Error('The value is too long for a field')
  return concatBytes(Uint8Array.of(type, value.length >> 8, value.length & 0xff), value)
}

export function readFields(bytes: Uint8Array): Field[] {
  const fields: Field[] = []
  for (let offset = 0; offset < bytes.length; ) {
    const [type = 0, high = 0, low = 0] = bytes.subarray(offset, offset + 3)
    const start = offset + 3
    offset = start + (high << 8) + low
    if (start > bytes.length || offset > bytes.length) throw new Error('A field is cut off')
    fields.push({ type, value: bytes.slice(start, offset) })
  }
  return fields
}

type Kind<Value> = {
  type: number
  write(value: Value): Uint8Array
  read(bytes: Uint8Array): Value
}

const asTheyAre = { write: (bytes: Uint8Array) => bytes, read: (bytes: Uint8Array) => bytes }

/** How each kind of value stands in its field. */
export const kinds = {
  number: { type: FieldType.number, write: writeNumber, read: readNumber },
  hash: { type: FieldType.hash, write: asTheyAre.write, read: ofLength(32) },
  /** Empty as long as the signer has not filled it in. */
  publicKey: { type: FieldType.publicKey, write: asTheyAre.write, read: ofLength(33, 0) },
  signature: { type: FieldType.signature, write: asTheyAre.write, read: ofLength(64) },
  bytes: { type: FieldType.bytes, ...asTheyAre },
  optionalBytes: {
    type: FieldType.bytes,
    write: (bytes: Uint8Array | null) => bytes ?? new Uint8Array(),
    read: (bytes: Uint8Array) => (bytes.length > 0 ? bytes : null),
  },
  text: {
    type: FieldType.text,
    write: (text: string) => new TextEncoder().encode(text),
    read: decodeText,
  },
  path: { type: FieldType.bytes, write: writePath, read: readPath },
} satisfies Record<
  string,
  { type: number; write(value: never): Uint8Array; read(bytes: Uint8Array): unknown }
>

export type KindName = keyof typeof kinds
export type ValueOf<Name extends KindName> = ReturnType<(typeof kinds)[Name]['read']>

export function writeValue<Name extends KindName>(name: Name, value: ValueOf<Name>): Uint8Array {
  const kind = kinds[name] as unknown as Kind<ValueOf<Name>>
  return writeField(kind.type, kind.write(value))
}

export function readValue<Name extends KindName>(name: Name, field?: Field): ValueOf<Name> {
  const kind = kinds[name] as unknown as Kind<ValueOf<Name>>
  if (field?.type !== kind.type) throw new Error(`A field with a ${name} is missing`)
  return kind.read(field.value)
}

function ofLength(...lengths: number[]) {
  return (bytes: Uint8Array): Uint8Array => {
    if (!lengths.includes(bytes.length)) throw new Error(`A value has ${bytes.length} bytes`)
    return bytes
  }
}

function writeNumber(value: number): Uint8Array {
  const bytes = writePath([value])
  const first = bytes.findIndex(byte => byte > 0)
  return bytes.slice(first < 0 ? 3 : first)
}

function readNumber(bytes: Uint8Array): number {
  if (bytes.length < 1 || bytes.length > 4) throw new Error('A number has 1 to 4 bytes')
  return bytes.reduce((number, byte) => number * 256 + byte, 0)
}

function writePath(indices: readonly number[]): Uint8Array {
  const view = new DataView(new ArrayBuffer(4 * indices.length))
  for (const [position, index] of indices.entries()) view.setUint32(4 * position, index)
  return new Uint8Array(view.buffer)
}

function readPath(bytes: Uint8Array): number[] {
  if (bytes.length % 4) throw new Error('A path has 4 bytes for each index')
  return Array.from({ length: bytes.length / 4 }, (_, position) =>
    readNumber(bytes.subarray(4 * position, 4 * position + 4)),
  )
}
