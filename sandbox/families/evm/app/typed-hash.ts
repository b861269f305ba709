import { keccak_256 } from '@noble/hashes/sha3.js'
import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { readBytes } from '../../../device/bytes.ts'
import { StatusError } from '../../../device/device-app.ts'

type Base = 'struct' | 'int' | 'uint' | 'address' | 'bool' | 'string' | 'bytesN' | 'bytes'
const bases: Base[] = ['struct', 'int', 'uint', 'address', 'bool', 'string', 'bytesN', 'bytes']

export type StructField = {
  name: string
  base: Base
  structName: string
  /** In bytes. */
  size: number
  /** The length of each list, or nothing when it may vary; the innermost first. */
  levels: (number | undefined)[]
}
export type Structs = Map<string, StructField[]>

const IS_LIST = 0x80
const HAS_SIZE = 0x40

export function readStructField(data: Uint8Array): StructField {
  const reader = readBytes(data)
  const text = () => new TextDecoder().decode(reader.take(reader.number(1)))
  const kind = reader.number(1)
  const base = bases[kind & 0x0f]
  if (!base) throw new StatusError(StatusCodes.INCORRECT_DATA)
  const structName = base === 'struct' ? text() : ''
  const size = kind & HAS_SIZE ? reader.number(1) : 0
  const count = kind & IS_LIST ? reader.number(1) : 0
  const levels = Array.from({ length: count }, () =>
    reader.number(1) ? reader.number(1) : undefined,
  )
  return { name: text(), base, structName, size, levels }
}

/** What the message must bring next: the length of a list, or the bytes of a value. */
export type Wanted = { path: string; field: StructField; isList: boolean; length?: number }
export type Walk = Generator<Wanted, Uint8Array, number | Uint8Array>

/** Goes through a struct in the order of its fields, and ends with its hash after EIP-712. */
export function* hashStruct(structs: Structs, name: string, path = ''): Walk {
  const parts: Uint8Array[] = [keccak_256(utf8ToBytes(writeType(structs, name)))]
  for (const field of fieldsOf(structs, name)) {
    const place = path ? `${path}.${field.name}` : field.name
    parts.push(yield* encodeValue(structs, field, field.levels, place))
  }
  return keccak_256(concatBytes(...parts))
}

function* encodeValue(
  structs: Structs,
  field: StructField,
  levels: StructField['levels'],
  path: string,
): Walk {
  if (levels.length > 0) {
    const length = levels.at(-1)
    const count = yield { path, field, isList: true, length }
    const items: Uint8Array[] = []
    for (let item = 0; item < Number(count); item++)
      items.push(yield* encodeValue(structs, field, levels.slice(0, -1), `${path}.[]`))
    return keccak_256(concatBytes(...items))
  }
  if (field.base === 'struct') return yield* hashStruct(structs, field.structName, path)
  const value = yield { path, field, isList: false }
  return encodeLeaf(field, value as Uint8Array)
}

/** Only a number of full size can be negative. */
export const isNegative = ({ base, size }: StructField, value: Uint8Array) =>
  base === 'int' && value.length === size && (value[0] ?? 0) >= 0x80

function encodeLeaf(field: StructField, value: Uint8Array): Uint8Array {
  const { base } = field
  if (base === 'string' || base === 'bytes') return keccak_256(value)
  if (value.length > 32) throw new StatusError(StatusCodes.INCORRECT_DATA)
  const word = new Uint8Array(32)
  if (base === 'bytesN') word.set(value)
  else {
    if (isNegative(field, value)) word.fill(0xff)
    word.set(value, 32 - value.length)
  }
  return word
}

/** The type with all those that it needs, in the order of their names. */
function writeType(structs: Structs, name: string): string {
  const needed = new Set<string>()
  const collect = (one: string): void => {
    if (needed.has(one)) return
    needed.add(one)
    for (const field of fieldsOf(structs, one)) if (field.structName) collect(field.structName)
  }
  collect(name)
  needed.delete(name)
  return [name, ...[...needed].sort()].map(one => writeStruct(structs, one)).join('')
}

export function writeStruct(structs: Structs, name: string): string {
  const fields = fieldsOf(structs, name).map(field => `${writeFieldType(field)} ${field.name}`)
  return `${name}(${fields.join()})`
}

function writeFieldType({ base, structName, size, levels }: StructField): string {
  const type =
    base === 'struct'
      ? structName
      : base === 'bytesN'
        ? `bytes${size}`
        : base === 'int' || base === 'uint'
          ? `${base}${size * 8}`
          : base
  return type + levels.map(length => `[${length ?? ''}]`).join('')
}

function fieldsOf(structs: Structs, name: string): StructField[] {
  const fields = structs.get(name)
  if (!fields) throw new StatusError(StatusCodes.INCORRECT_DATA)
  return fields
}
