import { InvalidTransactionBytes } from '../errors.ts'

/** Reads numbers as Bitcoin writes them: little-endian. Reading past the end throws. */
export class ByteReader {
  private readonly bytes: Uint8Array
  private offset: number

  constructor(bytes: Uint8Array, offset = 0) {
    this.bytes = bytes
    this.offset = offset
  }

  get available(): number {
    return this.bytes.length - this.offset
  }

  readUInt8(): number {
    return this.view(1).getUint8(0)
  }

  readInt32(): number {
    return this.view(4).getInt32(0, true)
  }

  readUInt32(): number {
    return this.view(4).getUint32(0, true)
  }

  readUInt64(): number {
    return this.readSafeInteger('UInt64')
  }

  /** Bitcoin's compact size. */
  readVarInt(): number {
    const first = this.readUInt8()
    if (first === 0xfd) return this.view(2).getUint16(0, true)
    if (first === 0xfe) return this.readUInt32()
    return first === 0xff ? this.readSafeInteger('VarInt') : first
  }

  readSlice(length: number): Uint8Array {
    if (length > this.available)
      throw new InvalidTransactionBytes('Cannot read slice out of bounds')
    this.offset += length
    return this.bytes.slice(this.offset - length, this.offset)
  }

  /** The length stands first. */
  readVarSlice(): Uint8Array {
    return this.readSlice(this.readVarInt())
  }

  readRest(): Uint8Array {
    return this.readSlice(this.available)
  }

  /** A count, then slices with their lengths. */
  readVector(): Uint8Array[] {
    return this.readList(() => this.readVarSlice())
  }

  /** A count, then as many items. */
  readList<Item>(readItem: () => Item): Item[] {
    const items: Item[] = []
    // An announced count may be a lie: no room is made for it in advance.
    for (let left = this.readVarInt(); left > 0; left--) items.push(readItem())
    return items
  }

  /** Moves past these bytes when they come next. */
  accept(...expected: number[]): boolean {
    const isNext = expected.every((byte, position) => this.bytes[this.offset + position] === byte)
    if (isNext) this.offset += expected.length
    return isNext
  }

  /** The bytes that `read` reads. */
  capture(read: () => void): Uint8Array {
    const start = this.offset
    read()
    return this.bytes.slice(start, this.offset)
  }

  private readSafeInteger(kind: string): number {
    const value = this.view(8).getBigUint64(0, true)
    if (value > Number.MAX_SAFE_INTEGER)
      throw new InvalidTransactionBytes(`${kind} exceeds MAX_SAFE_INTEGER`)
    return Number(value)
  }

  private view(length: number): DataView {
    const { buffer, byteOffset } = this.readSlice(length)
    return new DataView(buffer, byteOffset, length)
  }
}
