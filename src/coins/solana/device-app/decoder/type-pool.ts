// The types of an instruction's data, as descriptors describe them. The pool is a list of entries
// without a count, and a reference to an entry is its place in one byte: unverified.

export const kinds = {
  U8: 0x01,
  U16: 0x02,
  U32: 0x03,
  U64: 0x04,
  U128: 0x05,
  F32: 0x0b,
  F64: 0x0c,
  SHORT_U16: 0x0d,
  PUBKEY_32: 0x11,
  BYTES_FIXED: 0x12,
  STRING_FIXED: 0x13,
  STRING_PREFIXED: 0x14,
  BYTES_REMAINDER: 0x15,
  STRUCT: 0x20,
  TUPLE: 0x21,
  OPTION_DYNAMIC: 0x22,
  OPTION_FIXED: 0x23,
  OPTION_ZEROABLE: 0x24,
  ARRAY_FIXED: 0x25,
  ARRAY_PREFIXED: 0x26,
  ARRAY_REMAINDER: 0x27,
  ENUM: 0x28,
  HIDDEN_PREFIX: 0x29,
  HIDDEN_SUFFIX: 0x2a,
  OPTION_REMAINDER: 0x2b,
} as const

export type TypeEntry = {
  kind: number
  /** Bytes of a fixed run, or elements of a fixed array. */
  size: number
  /** Of a text: 1 shows it in hexadecimal. */
  encoding: number
  /** How the number before the value is written: its length, or which of several it is. */
  prefixKind: number
  refs: number[]
  /** Stands for a missing value. */
  sentinel: Uint8Array
  enumId: string
}

export class DecoderError extends Error {}

type TypePoolReader = { byte(what: string): number; short(what: string): number; run: Run }
type Run = (length: number, what: string) => Uint8Array

const ref = ({ byte }: TypePoolReader) => ({ refs: [byte('ref')] })

const structure = ({ byte, run }: TypePoolReader) => ({
  refs: [...run(byte('STRUCT/TUPLE count'), 'ref')],
})
const option = (reader: TypePoolReader) => ({
  prefixKind: reader.byte('OPTION_* flag_kind'),
  ...ref(reader),
})
const pair = ({ byte }: TypePoolReader) => ({ refs: [byte('ref'), byte('ref')] })

/** Kinds without a line have no parameters. */
const typePoolEntryParsers: Record<number, (reader: TypePoolReader) => Partial<TypeEntry>> = {
  [kinds.BYTES_FIXED]: ({ short }) => ({ size: short('BYTES_FIXED size') }),
  [kinds.STRING_FIXED]: ({ short, byte }) => ({
    size: short('STRING_FIXED size'),
    encoding: byte('STRING_FIXED encoding'),
  }),
  [kinds.STRING_PREFIXED]: ({ byte }) => ({
    prefixKind: byte('STRING_PREFIXED len_kind'),
    encoding: byte('STRING_PREFIXED encoding'),
  }),
  [kinds.STRUCT]: structure,
  [kinds.TUPLE]: structure,
  [kinds.OPTION_DYNAMIC]: option,
  [kinds.OPTION_FIXED]: option,
  [kinds.OPTION_ZEROABLE]: reader => ({
    ...ref(reader),
    sentinel: reader.run(reader.byte('OPTION_ZEROABLE sentinel_len'), 'OPTION_ZEROABLE sentinel'),
  }),
  [kinds.ARRAY_FIXED]: reader => ({ size: reader.short('ARRAY_FIXED count'), ...ref(reader) }),
  [kinds.ARRAY_PREFIXED]: reader => ({
    prefixKind: reader.byte('ARRAY_PREFIXED len_kind'),
    ...ref(reader),
  }),
  [kinds.ARRAY_REMAINDER]: ref,
  [kinds.ENUM]: ({ byte, short, run }) => {
    const prefixKind = byte('ENUM disc_kind')
    short('ENUM total_variants')
    const enumId = run(byte('ENUM enum_id_len'), 'ENUM enum_id')
    return { prefixKind, enumId: new TextDecoder().decode(enumId) }
  },
  [kinds.HIDDEN_PREFIX]: pair,
  [kinds.HIDDEN_SUFFIX]: pair,
  [kinds.OPTION_REMAINDER]: ref,
}

export function readTypePool(bytes: Uint8Array): TypeEntry[] {
  let offset = 0
  const run: Run = (length, what) => {
    if (offset + length > bytes.length) throw new DecoderError(`truncated ${what}`)
    offset += length
    return bytes.subarray(offset - length, offset)
  }
  const byte = (what: string) => run(1, what)[0] ?? 0
  const short = (what: string) => {
    const [high = 0, low = 0] = run(2, what)
    return high * 256 + low
  }
  const entries: TypeEntry[] = []
  while (offset < bytes.length) {
    const kind = byte('kind')
    entries.push({
      kind,
      size: 0,
      encoding: 0,
      prefixKind: kinds.U8,
      refs: [],
      sentinel: new Uint8Array(),
      enumId: '',
      ...typePoolEntryParsers[kind]?.({ byte, short, run }),
    })
  }
  return entries
}
