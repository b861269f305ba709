import { numberToBytesBE } from '@noble/curves/utils.js'
import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'

type Value = bigint | string | Uint8Array

/** The chain's own form of MessagePack: sorted names, the shortest numbers, and nothing empty. */
export function packFields(fields: Record<string, Value | undefined>): Uint8Array {
  const present = Object.entries(fields)
    .filter((entry): entry is [string, Value] => !isEmpty(entry[1]))
    .sort(([a], [b]) => (a < b ? -1 : 1))
  if (present.length > 15) throw new RangeError('Such a map has at most 15 fields')
  const parts = present.flatMap(([name, value]) => [packText(name), packValue(value)])
  return concatBytes(Uint8Array.of(0x80 + present.length), ...parts)
}

const isEmpty = (value: Value | undefined): boolean =>
  !value || (value instanceof Uint8Array && value.length === 0)

function packValue(value: Value): Uint8Array {
  if (typeof value === 'string') return packText(value)
  if (typeof value === 'bigint') return packNumber(value)
  const { length } = value
  if (length > 0xffff) throw new RangeError(`${length} bytes are too many`)
  const head = length < 256 ? [0xc4, length] : [0xc5, length >> 8, length & 0xff]
  return concatBytes(Uint8Array.from(head), value)
}

function packText(text: string): Uint8Array {
  const bytes = utf8ToBytes(text)
  if (bytes.length > 31) throw new RangeError(`"${text}" is too long`)
  return concatBytes(Uint8Array.of(0xa0 + bytes.length), bytes)
}

/** Numbers of 1, 2, 4 and 8 bytes have a mark of their own. */
function packNumber(value: bigint): Uint8Array {
  if (value >= 0n && value < 128n) return Uint8Array.of(Number(value))
  const power = [0, 1, 2].find(one => value < 2n ** BigInt(8 << one)) ?? 3
  return concatBytes(Uint8Array.of(0xcc + power), numberToBytesBE(value, 1 << power))
}
