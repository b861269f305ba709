import { bytesToHex } from '@noble/hashes/utils.js'
import { encodeUInt } from '#device/apdu/byte-appender.ts'
import { findPrimitive } from './read-value.ts'
import { kinds } from './type-pool.ts'

/** One step from a value to a value inside it. */
export type PathStep = {
  parent: number
  value: number
  /** Of an enumeration: how its data says which variant it is. */
  discriminantKind?: number
}

const MOST_STEPS = 255

/** Unverified: how many bytes a step takes. */
const widths: Record<number, 1 | 2> = {
  [kinds.STRUCT]: 1,
  [kinds.TUPLE]: 1,
  [kinds.OPTION_DYNAMIC]: 1,
  [kinds.OPTION_FIXED]: 1,
  [kinds.OPTION_ZEROABLE]: 1,
  [kinds.OPTION_REMAINDER]: 1,
  [kinds.ARRAY_FIXED]: 2,
  [kinds.ARRAY_PREFIXED]: 2,
  [kinds.ARRAY_REMAINDER]: 2,
}

/** As the device names a value, in hexadecimal. Nothing for one that it has no name for. */
export function encodeArgumentPath(steps: readonly PathStep[]): string | undefined {
  if (steps.length > MOST_STEPS) return undefined
  const parts = steps.map(({ parent, value, discriminantKind = 0 }) => {
    const width =
      parent === kinds.ENUM && discriminantKind <= kinds.U64
        ? findPrimitive(discriminantKind)?.width
        : widths[parent]
    return width ? encodeUInt(value, width as 1 | 2 | 4 | 8) : undefined
  })
  if (!parts.every(part => part !== undefined)) return undefined
  return bytesToHex(Uint8Array.of(steps.length, ...parts.flatMap(part => [...part])))
}
