import { concatBytes } from '@noble/hashes/utils.js'

/** The wire types of protocol buffers that still mean something. */
export const WireType = {
  number: 0,
  eightBytes: 1,
  bytes: 2,
  groupStart: 3,
  groupEnd: 4,
  fourBytes: 5,
}

const MOST_GROUPS = 100

export type WireReader = ReturnType<typeof readWire>

/** Reads from front to back. Bytes that end too early are an error. */
export function readWire(data: Uint8Array) {
  let position = 0

  const take = (length: number): Uint8Array => {
    if (length > data.length - position) throw new RangeError('index out of range')
    position += length
    return data.slice(position - length, position)
  }

  /** Seven bits a byte, the lowest first. Exact up to 2^53. */
  const number = (): number => {
    for (let value = 0, weight = 1, length = 1; length <= 10; length++, weight *= 128) {
      const [byte = 0] = take(1)
      value += (byte & 0x7f) * weight
      if (byte < 0x80) return value
    }
    throw new Error('invalid varint encoding')
  }

  const readPast = (wireType: number): void => {
    if (wireType === WireType.number) number()
    else if (wireType === WireType.eightBytes) take(8)
    else if (wireType === WireType.bytes) take(number())
    else if (wireType === WireType.fourBytes) take(4)
    else if (wireType === WireType.groupStart) readPastGroup()
    else throw new Error(`invalid wire type ${wireType}`)
  }

  const readPastGroup = (): void => {
    for (let open = 1; open > 0; ) {
      if (position === data.length) throw new Error('missing end group')
      const wireType = number() & 7
      if (wireType === WireType.groupStart) open += 1
      else if (wireType === WireType.groupEnd) open -= 1
      else readPast(wireType)
      if (open > MOST_GROUPS) throw new Error('max depth exceeded')
    }
  }

  return {
    take,
    number,
    readPast,
    position: () => position,
    since: (start: number) => data.slice(start, position),
    isAtEnd: () => position === data.length,
  }
}

export function toVarint(value: number): Uint8Array {
  const bytes: number[] = []
  let rest = value
  for (; rest >= 128; rest = Math.floor(rest / 128)) bytes.push((rest % 128) | 0x80)
  return Uint8Array.of(...bytes, rest)
}

export function withLengthBefore(bytes: Uint8Array): Uint8Array {
  return concatBytes(toVarint(bytes.length), bytes)
}
