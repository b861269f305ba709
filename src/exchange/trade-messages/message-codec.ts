import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { readWire, toVarint, WireType, withLengthBefore } from './wire-format.ts'

type FieldKind = 'string' | 'bytes' | 'uint32' | MessageCodec<object>
type Field = { id: number; kind: FieldKind }

export type PlainOptions = {
  /** Fields that are not set appear with their default values. */
  defaults?: boolean
  /** Bytes are base64 texts or plain arrays. */
  bytes?: 'text' | 'array'
}

export type MessageCodec<Message extends object> = {
  /** Fields that are not set read as the empty text, empty bytes or null. */
  create(properties?: Partial<Message>): Message
  encode(message: Partial<Message>): Uint8Array
  /** The same behind its length. */
  encodeDelimited(message: Partial<Message>): Uint8Array
  decode(data: Uint8Array): Message
  decodeDelimited(data: Uint8Array): Message
  /** What is wrong with an object of unknown origin. */
  verify(value: unknown): string | null
  /** Bytes may be base64 texts. */
  fromObject(value: object): Message
  toObject(message: Message, options?: PlainOptions): Record<string, unknown>
  getTypeUrl(prefix?: string): string
}

/** Fields of newer schemas are kept here, byte for byte, and written back. */
const unknownFields = new WeakMap<object, Uint8Array[]>()

/** A codec for one message of protocol buffers, whose fields all stand alone. */
export function defineMessage<Message extends object>(
  name: string,
  fields: Record<keyof Message & string, Field>,
): MessageCodec<Message> {
  const rows = Object.entries<Field>(fields).sort(([, one], [, other]) => one.id - other.id)
  const defaults = Object.fromEntries(rows.map(([key, { kind }]) => [key, defaultOf(kind)]))
  const messages = new WeakSet()

  const create = (properties: object = {}): Message => {
    const set = Object.entries(properties).filter(
      ([key, value]) => key !== '__proto__' && value !== null && value !== undefined,
    )
    const message = Object.assign(Object.create(defaults), Object.fromEntries(set))
    messages.add(message)
    return message
  }

  const encode = (message: object): Uint8Array =>
    concatBytes(
      ...rows.flatMap(([key, { id, kind }]) => {
        const value = Object.hasOwn(message, key) ? readMember(message, key) : undefined
        if (value === undefined || value === null) return []
        return [toVarint(id * 8 + wireTypeOf(kind)), encodeValue(kind, value)]
      }),
      ...(unknownFields.get(message) ?? []),
    )

  const decode = (data: Uint8Array): Message => {
    const reader = readWire(data)
    const values: Record<string, unknown> = {}
    const unknown: Uint8Array[] = []
    while (!reader.isAtEnd()) {
      const start = reader.position()
      const tag = reader.number()
      const row = rows.find(([, { id, kind }]) => tag === id * 8 + wireTypeOf(kind))
      if (!row) {
        reader.readPast(tag & 7)
        unknown.push(reader.since(start))
        continue
      }
      const [key, { kind }] = row
      if (kind === 'uint32') {
        values[key] = reader.number() || undefined
        continue
      }
      const bytes = reader.take(reader.number())
      if (typeof kind === 'object') values[key] = mergeMessages(kind, values[key], bytes)
      else if (bytes.length === 0) values[key] = undefined
      else values[key] = kind === 'bytes' ? bytes : new TextDecoder().decode(bytes)
    }
    const message = create(values)
    if (unknown.length > 0) unknownFields.set(message, unknown)
    return message
  }

  const verify = (value: unknown): string | null => {
    if (typeof value !== 'object' || value === null) return 'object expected'
    for (const [key, { kind }] of rows) {
      const member = Object.hasOwn(value, key) ? readMember(value, key) : undefined
      const fault = member === undefined || member === null ? null : findFault(kind, member)
      if (fault) return typeof kind === 'object' ? `${key}.${fault}` : `${key}: ${fault}`
    }
    return null
  }

  const fromObject = (value: object): Message => {
    if (messages.has(value)) return value as Message
    const members = rows.map(([key, { kind }]) => {
      const member = readMember(value, key)
      if (member === undefined || member === null) return [key, undefined]
      if (typeof kind !== 'object') return [key, convert(kind, member)]
      if (typeof member !== 'object') throw new TypeError(`.${name}.${key}: object expected`)
      return [key, kind.fromObject(member)]
    })
    return create(Object.fromEntries(members))
  }

  const toObject = (message: Message, options: PlainOptions = {}): Record<string, unknown> => {
    const shown = rows.filter(([key]) => options.defaults || Object.hasOwn(message, key))
    return Object.fromEntries(
      shown.map(([key, { kind }]) => [key, toPlain(kind, readMember(message, key), options)]),
    )
  }

  return {
    create,
    encode,
    encodeDelimited: message => withLengthBefore(encode(message)),
    decode,
    decodeDelimited(data) {
      const reader = readWire(data)
      return decode(reader.take(reader.number()))
    },
    verify,
    fromObject,
    toObject,
    getTypeUrl: (prefix = 'type.googleapis.com') => `${prefix}/${name}`,
  }
}

const readMember = (holder: object, key: string): unknown =>
  (holder as Record<string, unknown>)[key]

const wireTypeOf = (kind: FieldKind) => (kind === 'uint32' ? WireType.number : WireType.bytes)

function defaultOf(kind: FieldKind): unknown {
  if (typeof kind === 'object') return null
  return { string: '', bytes: new Uint8Array(), uint32: 0 }[kind]
}

function encodeValue(kind: FieldKind, value: unknown): Uint8Array {
  if (kind === 'uint32') return toVarint(Number(value))
  if (kind === 'string') return withLengthBefore(utf8ToBytes(String(value)))
  if (kind === 'bytes') return withLengthBefore(Uint8Array.from(value as Uint8Array))
  return kind.encodeDelimited(value as object)
}

/** The parts of a message that comes in several are one message. */
function mergeMessages(kind: MessageCodec<object>, before: unknown, bytes: Uint8Array): object {
  return kind.decode(before ? concatBytes(kind.encode(before), bytes) : bytes)
}

function findFault(kind: FieldKind, value: unknown): string | null {
  if (typeof kind === 'object') return kind.verify(value)
  if (kind === 'string') return typeof value === 'string' ? null : 'string expected'
  if (kind === 'uint32') return Number.isInteger(value) ? null : 'integer expected'
  const isListed = typeof (value as { length?: unknown }).length === 'number'
  return isListed ? null : 'buffer expected'
}

function convert(kind: 'string' | 'bytes' | 'uint32', value: unknown): unknown {
  if (kind === 'uint32') return Number(value) >>> 0
  if (kind === 'string') return String(value) || undefined
  if ((value as { length?: number }).length === 0) return undefined
  return typeof value === 'string' ? fromBase64(value) : value
}

function toPlain(kind: FieldKind, value: unknown, options: PlainOptions): unknown {
  if (value === null || value === undefined) return value
  if (typeof kind === 'object') return kind.toObject(value, options)
  if (kind !== 'bytes') return value
  const bytes = value as Uint8Array
  if (options.bytes === 'array') return Array.from(bytes)
  return options.bytes === 'text' ? btoa(String.fromCharCode(...bytes)) : bytes
}

function fromBase64(text: string): Uint8Array {
  return Uint8Array.from(atob(text), character => character.charCodeAt(0))
}
