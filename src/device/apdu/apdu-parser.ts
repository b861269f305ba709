import { bytesToHex } from '@noble/hashes/utils.js'
import { toHexaString } from '#core/encoding/hex.ts'
import type { ApduResponse } from './apdu.ts'

/** A cursor over a reply's data. Reading past the end gives nothing and moves nothing. */
export class ApduParser {
  private readonly data: Uint8Array
  private index = 0

  constructor({ data }: Pick<ApduResponse, 'data'>) {
    this.data = data
  }

  extract8BitUInt(): number | undefined {
    return this.extractUInt(1)
  }

  extract16BitUInt(): number | undefined {
    return this.extractUInt(2)
  }

  extract32BitUInt(): number | undefined {
    return this.extractUInt(4)
  }

  extractFieldByLength(length: number): Uint8Array | undefined {
    if (!this.testMinimalLength(length)) return undefined
    this.index += length
    return this.data.slice(this.index - length, this.index)
  }

  /** One length byte, then the field. */
  extractFieldLVEncoded(): Uint8Array | undefined {
    const start = this.index
    const length = this.extract8BitUInt()
    const field = length === undefined ? undefined : this.extractFieldByLength(length)
    if (!field) this.index = start
    return field
  }

  /** All that is left, which may be nothing. */
  extractRest(): Uint8Array {
    const start = this.index
    this.index = this.data.length
    return this.data.slice(start)
  }

  testMinimalLength(length: number): boolean {
    return this.getUnparsedRemainingLength() >= length
  }

  getUnparsedRemainingLength(): number {
    return this.data.length - this.index
  }

  encodeToHexaString(bytes?: Uint8Array, prefix = false): string {
    if (!bytes?.length) return ''
    return prefix ? toHexaString(bytes) : bytesToHex(bytes)
  }

  /** One character for each byte; apps pad texts with zero bytes, which are left out. */
  encodeToString(bytes?: Uint8Array): string {
    return String.fromCharCode(...(bytes ?? []).filter(byte => byte !== 0))
  }

  private extractUInt(size: number): number | undefined {
    return this.extractFieldByLength(size)?.reduce((value, byte) => value * 256 + byte, 0)
  }
}
