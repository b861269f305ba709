import { concatBytes } from '@noble/hashes/utils.js'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { StatusError } from '../../../device/device-app.ts'

/** Ethereum's recursive lists of bytes. */
export type RlpItem = Uint8Array | RlpItem[]

type Head = { isList: boolean; start: number; end: number }

export function decodeRlp(data: Uint8Array): RlpItem {
  const { end } = readHead(data, 0)
  if (end !== data.length) throw new StatusError(StatusCodes.INCORRECT_DATA)
  return readItem(data, 0).item
}

/** How long the first item says that it is. */
export function measureRlp(data: Uint8Array): number {
  return readHead(data, 0).end
}

function readItem(data: Uint8Array, at: number): { item: RlpItem; end: number } {
  const { isList, start, end } = readHead(data, at)
  if (end > data.length) throw new StatusError(StatusCodes.INCORRECT_DATA)
  if (!isList) return { item: data.slice(start, end), end }
  const items: RlpItem[] = []
  for (let next = start; next < end; ) {
    const read = readItem(data, next)
    items.push(read.item)
    next = read.end
  }
  return { item: items, end }
}

/** Short ones have their length in the first byte, long ones in as many bytes as that says. */
function readHead(data: Uint8Array, at: number): Head {
  const first = data[at]
  if (first === undefined) throw new StatusError(StatusCodes.INCORRECT_DATA)
  if (first < 0x80) return { isList: false, start: at, end: at + 1 }
  const isList = first >= 0xc0
  const length = first - (isList ? 0xc0 : 0x80)
  if (length <= 55) return { isList, start: at + 1, end: at + 1 + length }
  const start = at + 1 + length - 55
  return { isList, start, end: start + Number(toNumber(data.slice(at + 1, start))) }
}

export function encodeRlp(item: RlpItem): Uint8Array {
  if (item instanceof Uint8Array) {
    const isItself = item.length === 1 && (item[0] ?? 0) < 0x80
    return isItself ? item : concatBytes(encodeHead(0x80, item.length), item)
  }
  const content = concatBytes(...item.map(encodeRlp))
  return concatBytes(encodeHead(0xc0, content.length), content)
}

function encodeHead(start: number, length: number): Uint8Array {
  if (length <= 55) return Uint8Array.of(start + length)
  const bytes = fromNumber(BigInt(length))
  return Uint8Array.of(start + 55 + bytes.length, ...bytes)
}

export function toNumber(bytes: Uint8Array): bigint {
  return bytes.reduce((value, byte) => value * 256n + BigInt(byte), 0n)
}

/** Without leading zeros: 0 has no bytes at all. */
export function fromNumber(value: bigint): Uint8Array {
  const bytes: number[] = []
  for (let rest = value; rest > 0n; rest /= 256n) bytes.unshift(Number(rest % 256n))
  return Uint8Array.from(bytes)
}
