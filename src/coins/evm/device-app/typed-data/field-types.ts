import { utf8ToBytes } from '@noble/hashes/utils.js'
import type { TypedMessage } from '#clear-signing/core/typed-message.ts'

export type StructTypes = TypedMessage['types']

/** The numbers by which the Ethereum app knows the kinds. */
const kindCodes = {
  struct: 0,
  int: 1,
  uint: 2,
  address: 3,
  bool: 4,
  string: 5,
  'fixed bytes': 6,
  bytes: 7,
} as const

export type FieldType = {
  kind: keyof typeof kindCodes
  /** The kind and its size, or the name of a struct. */
  name: string
  /** In bytes. */
  size?: number
  /** As written: the fixed length of each level of lists, or nothing where any length may stand. */
  levels: (number | undefined)[]
}

export function parseFieldType(text: string, types: StructTypes): FieldType {
  const name = text.replace(/(\[\d*\])+$/, '')
  const levels = Array.from(text.slice(name.length).matchAll(/\[(\d*)\]/g), ([, length]) =>
    length ? Number(length) : undefined,
  )
  if (Object.hasOwn(types, name)) return { kind: 'struct', name, levels }
  const [, base, digits] = /^(int|uint|bytes|address|bool|string)(\d*)$/.exec(name) ?? []
  const size = digits ? Number(digits) / (base === 'bytes' ? 1 : 8) : undefined
  const isSized = size !== undefined
  const canBeSized = base === 'int' || base === 'uint' || base === 'bytes'
  const isValid = !isSized || (canBeSized && Number.isInteger(size) && size > 0 && size <= 32)
  if (!base || !isValid) throw new Error(`"${text}" is no type of a typed message`)
  const kind = base === 'bytes' && isSized ? 'fixed bytes' : (base as FieldType['kind'])
  return { kind, name, size, levels }
}

/** A field of a struct, as the Ethereum app takes it. */
export function describeField(
  name: string,
  { kind, size, levels, ...type }: FieldType,
): Uint8Array {
  const isArray = levels.length > 0
  const isSized = size !== undefined
  return Uint8Array.of(
    kindCodes[kind] | (isArray ? 0x80 : 0) | (isSized ? 0x40 : 0),
    ...(kind === 'struct' ? lengthAndText(type.name) : []),
    ...(isSized ? [size] : []),
    ...(isArray ? [levels.length] : []),
    ...levels.flatMap(length => (length === undefined ? [0] : [1, length])),
    ...lengthAndText(name),
  )
}

export function lengthAndText(text: string): Uint8Array {
  return lengthAndBytes(utf8ToBytes(text))
}

/** One byte with the length, then the data. */
export function lengthAndBytes(data: Uint8Array): Uint8Array {
  if (data.length > 0xff) throw new Error(`${data.length} bytes are too many for one field`)
  return Uint8Array.of(data.length, ...data)
}
