import type { Readable } from 'node:stream'

// The binary form of the browser's debugging protocol: CBOR (RFC 8949), with each map and list in an
// envelope that tells its length. The other form, JSON, escapes each quotation mark of the JSON that
// the wallet's page sends and gets.

const ENVELOPE = [0xd8, 0x18, 0x5a]
const ENVELOPE_SIZE = 7
/** Major types, in the upper three bits of an item's first byte. */
const [POSITIVE, NEGATIVE, BYTES, TEXT, LIST, MAP] = [0, 1, 2, 3, 4, 5] as const
const LIST_START = 0x9f
const MAP_START = 0xbf
const END = 0xff
const BINARY_TAG = 0xd6
const [FALSE, TRUE, NULL, DOUBLE] = [0xf4, 0xf5, 0xf6, 0xfb] as const

/** In pieces, in their order. What the protocol's types know as base64 may also be bytes. */
export function encodeMessage(message: object): Uint8Array[] {
  return encode(message)
}

function encode(value: unknown): Uint8Array[] {
  if (value === null) return [Buffer.of(NULL)]
  if (typeof value === 'boolean') return [Buffer.of(value ? TRUE : FALSE)]
  if (typeof value === 'number') return [encodeNumber(value)]
  if (typeof value === 'string') return withLength(TEXT, Buffer.from(value))
  if (value instanceof Uint8Array) return [Buffer.of(BINARY_TAG), ...withLength(BYTES, value)]
  if (Array.isArray(value)) return inEnvelope(LIST_START, value.flatMap(encode))
  const members = Object.entries(value as object).filter(([, member]) => member !== undefined)
  return inEnvelope(MAP_START, members.flat().flatMap(encode))
}

function inEnvelope(start: number, items: Uint8Array[]): Uint8Array[] {
  const head = Buffer.of(...ENVELOPE, 0, 0, 0, 0, start)
  head.writeUInt32BE(
    items.reduce((length, item) => length + item.length, 2),
    ENVELOPE.length,
  )
  return [head, ...items, Buffer.of(END)]
}

function encodeNumber(value: number): Uint8Array {
  if (Number.isInteger(value) && Math.abs(value) < 2 ** 31) {
    return value < 0 ? encodeHead(NEGATIVE, -1 - value) : encodeHead(POSITIVE, value)
  }
  const bytes = Buffer.alloc(9, DOUBLE)
  bytes.writeDoubleBE(value, 1)
  return bytes
}

function withLength(type: number, bytes: Uint8Array): Uint8Array[] {
  return [encodeHead(type, bytes.length), bytes]
}

function encodeHead(type: number, size: number): Buffer {
  if (size < 24) return Buffer.of((type << 5) | size)
  const bytes = Buffer.alloc(5, (type << 5) | 26)
  bytes.writeUInt32BE(size, 1)
  return bytes
}

/**
 * Messages come in pieces of any size. One that cannot be read, such as a text that is too long for
 * this process, is lost; those behind it still come.
 */
export function readMessages(
  output: Readable,
  receive: (message: unknown) => void,
  onFault: (error: unknown) => void,
): void {
  let pieces: Buffer[] = []
  let length = 0
  output.on('data', (piece: Buffer) => {
    pieces.push(piece)
    length += piece.length
    let size = messageSize(pieces, length)
    if (length < size) return
    const whole: Buffer[] = []
    let rest = Buffer.concat(pieces)
    while (rest.length >= size) {
      whole.push(rest.subarray(0, size))
      rest = rest.subarray(size)
      size = messageSize([rest], rest.length)
    }
    pieces = rest.length > 0 ? [rest] : []
    length = rest.length
    for (const message of whole) {
      try {
        receive(decodeMessage(message))
      } catch (error) {
        onFault(error)
      }
    }
  })
}

function messageSize(pieces: Buffer[], length: number): number {
  if (length < ENVELOPE_SIZE) return ENVELOPE_SIZE
  const head = Buffer.concat(pieces.slice(0, ENVELOPE_SIZE), ENVELOPE_SIZE)
  return ENVELOPE_SIZE + head.readUInt32BE(ENVELOPE.length)
}

/** Bytes come as base64, as the protocol's types know them. */
export function decodeMessage(message: Buffer): unknown {
  let position = 0

  const take = (length: number) => {
    position += length
    return message.subarray(position - length, position)
  }
  const readSize = (head: number) => {
    const kind = head & 0x1f
    return kind < 24 ? kind : take(2 ** (kind - 24)).readUIntBE(0, 2 ** (kind - 24))
  }
  const readList = () => {
    const items: unknown[] = []
    while (message[position] !== END) items.push(read())
    position++
    return items
  }
  const read = (): unknown => {
    const head = message.readUInt8(position++)
    const type = head >> 5
    if (head === ENVELOPE[0]) {
      take(ENVELOPE_SIZE - 1)
      return read()
    }
    if (head === BINARY_TAG) return take(readSize(message.readUInt8(position++))).toString('base64')
    if (type === POSITIVE) return readSize(head)
    if (type === NEGATIVE) return -1 - readSize(head)
    if (type === TEXT) return take(readSize(head)).toString()
    if (type === BYTES) return take(readSize(head)).toString('utf16le')
    if (type === LIST) return readList()
    if (type === MAP) return toObject(readList())
    if (head === DOUBLE) return take(8).readDoubleBE()
    return head === NULL ? null : head === TRUE
  }
  return read()
}

function toObject(members: unknown[]): object {
  const pairs = Array.from({ length: members.length / 2 }, (_, index) => [
    members[2 * index],
    members[2 * index + 1],
  ])
  return Object.fromEntries(pairs)
}
