import { readHex } from '#core/encoding/hex.ts'

type ByteCount = 1 | 2 | 4 | 8

/**
 * Collects the fields of a message. What cannot be written is left out whole and noted in
 * `getErrors`, so that a caller may offer optional fields and look once at the end.
 */
export abstract class ByteAppender {
  private bytes: number[] = []
  private errors: Error[] = []
  private readonly maxLength: number

  constructor(maxLength: number) {
    this.maxLength = maxLength
  }

  add8BitUIntToData(value: number | bigint): this {
    return this.addUInt(value, 1)
  }

  add16BitUIntToData(value: number | bigint, bigEndian = true): this {
    return this.addUInt(value, 2, bigEndian)
  }

  add32BitUIntToData(value: number | bigint, bigEndian = true): this {
    return this.addUInt(value, 4, bigEndian)
  }

  add64BitUIntToData(value: number | bigint, bigEndian = true): this {
    return this.addUInt(value, 8, bigEndian)
  }

  addBufferToData(bytes: Uint8Array): this {
    return this.append(bytes)
  }

  addHexaStringToData(text: string): this {
    return this.withHex(text, bytes => this.append(bytes))
  }

  addAsciiStringToData(text: string): this {
    return this.append(new TextEncoder().encode(text))
  }

  /** One length byte, then the bytes. */
  encodeInLVFromBuffer(bytes: Uint8Array): this {
    return this.appendWithLength([], bytes)
  }

  encodeInLVFromHexa(text: string): this {
    return this.withHex(text, bytes => this.encodeInLVFromBuffer(bytes))
  }

  encodeInLVFromAscii(text: string): this {
    return this.encodeInLVFromBuffer(new TextEncoder().encode(text))
  }

  getErrors(): readonly Error[] {
    return this.errors
  }

  protected content(): Uint8Array {
    return Uint8Array.from(this.bytes)
  }

  protected appendWithLength(tag: number[], bytes: Uint8Array): this {
    if (bytes.length > 0xff) return this.refuse(`${bytes.length} bytes do not fit a length byte`)
    return this.append([...tag, bytes.length, ...bytes])
  }

  protected withHex(text: string, write: (bytes: Uint8Array) => this): this {
    const bytes = readHex(text)
    return bytes ? write(bytes) : this.refuse(`Not a hexadecimal text: "${text}"`)
  }

  protected refuse(reason: string): this {
    this.errors.push(new Error(reason))
    return this
  }

  private addUInt(value: number | bigint, size: ByteCount, bigEndian = true): this {
    const bytes = encodeUInt(value, size)
    if (!bytes) return this.refuse(`${value} is no unsigned number of ${8 * size} bits`)
    return this.append(bigEndian ? bytes : bytes.reverse())
  }

  private append(added: ArrayLike<number>): this {
    if (this.bytes.length + added.length > this.maxLength) {
      return this.refuse(`${added.length} more bytes pass the limit of ${this.maxLength}`)
    }
    for (let index = 0; index < added.length; index++) this.bytes.push(added[index] as number)
    return this
  }
}

/** Big-endian; nothing for a number that the size cannot hold. */
export function encodeUInt(value: number | bigint, size: ByteCount): Uint8Array | undefined {
  if (typeof value === 'number' && !Number.isSafeInteger(value)) return undefined
  const number = BigInt(value)
  if (number < 0n || number >= 1n << BigInt(8 * size)) return undefined
  return readHex(number.toString(16).padStart(2 * size, '0'))
}
