import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { StatusError } from './device-app.ts'

export function uint32(value: number): Uint8Array {
  const bytes = new Uint8Array(4)
  new DataView(bytes.buffer).setUint32(0, value)
  return bytes
}

/** One length byte, then the bytes. */
export function withLength(value: string | Uint8Array): Uint8Array {
  const bytes = typeof value === 'string' ? utf8ToBytes(value) : value
  return concatBytes(Uint8Array.of(bytes.length), bytes)
}

/** Reads the data of a command from front to back; too few bytes end the exchange. */
export function readBytes(data: Uint8Array) {
  let offset = 0
  const take = (length: number): Uint8Array => {
    if (offset + length > data.length) throw new StatusError(StatusCodes.INCORRECT_LENGTH)
    offset += length
    return data.slice(offset - length, offset)
  }
  const number = (length: number, littleEndian = false): number => {
    const bytes = take(length)
    return (littleEndian ? bytes.reverse() : bytes).reduce((value, byte) => value * 256 + byte, 0)
  }
  return {
    take,
    number,
    hasMore: () => offset < data.length,
    rest: () => take(data.length - offset),
    text: () => new TextDecoder().decode(take(data.length - offset)),
    /** A derivation path: the count of its levels, then 4 bytes for each. */
    path: () => Array.from({ length: number(1) }, () => number(4)),
  }
}
