import { utf8ToBytes } from '@noble/hashes/utils.js'
import { type Hex, hexToBytes, numberToBytes } from 'viem'
import { isHexaString } from '#core/encoding/hex.ts'
import { type FieldType, parseFieldType, type StructTypes } from './field-types.ts'

/** One step of a message as the Ethereum app is told it. */
export type TypedValue = {
  /** The names on the way, with "[]" for the elements of a list. */
  path: string
} & ({ structName: string } | { length: number } | { bytes: Uint8Array })

/** The length of a list is sent in one byte. */
const LONGEST_LIST = 255

export function readTypedValues(
  types: StructTypes,
  structName: string,
  content: unknown,
): TypedValue[] {
  return [{ path: '', structName }, ...readStruct(types, structName, content, '')]
}

function readStruct(
  types: StructTypes,
  structName: string,
  content: unknown,
  path: string,
): TypedValue[] {
  if (!(content instanceof Object)) throw new Error(`"${path}" is no ${structName}`)
  return (types[structName] ?? []).flatMap(({ name, type }) => {
    const value = Object.hasOwn(content, name)
      ? (content as Record<string, unknown>)[name]
      : undefined
    return readField(types, parseFieldType(type, types), value, path ? `${path}.${name}` : name)
  })
}

function readField(
  types: StructTypes,
  type: FieldType,
  value: unknown,
  path: string,
): TypedValue[] {
  // The outermost list is written last.
  const length = type.levels.at(-1)
  if (type.levels.length > 0) {
    if (!Array.isArray(value) || value.length !== (length ?? value.length)) {
      throw new Error(`"${path}" is no list of the agreed length`)
    }
    if (value.length > LONGEST_LIST) throw new Error(`"${path}" is too long a list`)
    const elementType = { ...type, levels: type.levels.slice(0, -1) }
    return [
      { path, length: value.length },
      ...value.flatMap(element => readField(types, elementType, element, `${path}.[]`)),
    ]
  }
  if (type.kind === 'struct') return readStruct(types, type.name, value, path)
  return [{ path, bytes: encodeValue(type, value, path) }]
}

function encodeValue({ kind, size = 32 }: FieldType, value: unknown, path: string): Uint8Array {
  if (kind === 'int' || kind === 'uint') {
    return numberToBytes(BigInt(value as string), { size, signed: kind === 'int' })
  }
  if (kind === 'bool' && typeof value === 'boolean') return Uint8Array.of(Number(value))
  if (kind === 'string' && typeof value === 'string') return utf8ToBytes(value)
  const bytes =
    value instanceof Uint8Array ? value : isHexaString(value) && hexToBytes(value as Hex)
  const expected = { address: 20, 'fixed bytes': size }[kind as string]
  if (!bytes || (kind !== 'bytes' && bytes.length !== expected)) {
    throw new Error(`"${path}" does not hold what its type says`)
  }
  return bytes
}
