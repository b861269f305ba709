import { ByteAppender, encodeUInt } from './byte-appender.ts'

/** Builds bytes of any length; TLV fields are a tag byte, a length byte and the value. */
export class ByteArrayBuilder extends ByteAppender {
  constructor(maxLength = 2 ** 32 - 1) {
    super(maxLength)
  }

  encodeInTLVFromBuffer(tag: number, bytes: Uint8Array): this {
    const tagByte = encodeUInt(tag, 1)
    if (!tagByte) return this.refuse(`${tag} is no tag byte`)
    return this.appendWithLength([...tagByte], bytes)
  }

  encodeInTLVFromHexa(tag: number, text: string): this {
    return this.withHex(text, bytes => this.encodeInTLVFromBuffer(tag, bytes))
  }

  encodeInTLVFromAscii(tag: number, text: string): this {
    return this.encodeInTLVFromBuffer(tag, new TextEncoder().encode(text))
  }

  encodeInTLVFromUInt8(tag: number, value: number): this {
    return this.encodeInTLVFromUInt(tag, value, 1)
  }

  encodeInTLVFromUInt64(tag: number, value: number | bigint): this {
    return this.encodeInTLVFromUInt(tag, value, 8)
  }

  build(): Uint8Array {
    return this.content()
  }

  private encodeInTLVFromUInt(tag: number, value: number | bigint, size: 1 | 8): this {
    const bytes = encodeUInt(value, size)
    if (!bytes) return this.refuse(`${value} is no unsigned number of ${8 * size} bits`)
    return this.encodeInTLVFromBuffer(tag, bytes)
  }
}
