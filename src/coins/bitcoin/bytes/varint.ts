import { InvalidTransactionBytes } from '../errors.ts'

/** How the older device protocol writes counts and lengths: as Bitcoin, up to 4 bytes. */
export function encodeVarint(value: number): Uint8Array {
  if (!Number.isInteger(value) || value < 0 || value > 0xffffffff)
    throw new RangeError(`encodeVarint called with ${value}`)
  if (value < 0xfd) return Uint8Array.of(value)
  const isShort = value <= 0xffff
  const bytes = new DataView(new ArrayBuffer(isShort ? 3 : 5))
  bytes.setUint8(0, isShort ? 0xfd : 0xfe)
  if (isShort) bytes.setUint16(1, value, true)
  else bytes.setUint32(1, value, true)
  return new Uint8Array(bytes.buffer)
}

export function getVarint(bytes: Uint8Array, offset: number): { value: number; size: number } {
  const first = bytes[offset]
  if (first === undefined || first === 0xff)
    throw new InvalidTransactionBytes('getVarint called with unexpected parameters')
  if (first < 0xfd) return { value: first, size: 1 }
  const size = first === 0xfd ? 3 : 5
  const number = bytes.subarray(offset + 1, offset + size)
  if (number.length !== size - 1)
    throw new InvalidTransactionBytes('getVarint called with unexpected parameters')
  return { value: number.reduceRight((value, byte) => value * 256 + byte, 0), size }
}
