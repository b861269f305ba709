import { encodeVarint } from './varint.ts'

/** Writes numbers as Bitcoin does: little-endian. */
export class ByteWriter {
  private readonly parts: Uint8Array[] = []

  writeUInt8(value: number): this {
    return this.writeSlice(Uint8Array.of(value))
  }

  writeInt32(value: number): this {
    return this.writeNumber(4, view => view.setInt32(0, value, true))
  }

  writeUInt32(value: number): this {
    return this.writeNumber(4, view => view.setUint32(0, value, true))
  }

  writeUInt64(value: number | bigint): this {
    return this.writeNumber(8, view => view.setBigUint64(0, BigInt(value), true))
  }

  /** Bitcoin's compact size. */
  writeVarInt(value: number): this {
    if (value <= 0xffffffff) return this.writeSlice(encodeVarint(value))
    return this.writeUInt8(0xff).writeUInt64(value)
  }

  writeSlice(bytes: Uint8Array): this {
    this.parts.push(bytes)
    return this
  }

  /** The length first. */
  writeVarSlice(bytes: Uint8Array): this {
    return this.writeVarInt(bytes.length).writeSlice(bytes)
  }

  buffer(): Uint8Array {
    const length = this.parts.reduce((sum, part) => sum + part.length, 0)
    const bytes = new Uint8Array(length)
    let offset = 0
    for (const part of this.parts) {
      bytes.set(part, offset)
      offset += part.length
    }
    return bytes
  }

  private writeNumber(size: number, set: (view: DataView) => void): this {
    const view = new DataView(new ArrayBuffer(size))
    set(view)
    return this.writeSlice(new Uint8Array(view.buffer))
  }
}
