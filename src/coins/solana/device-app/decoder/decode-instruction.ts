import type { EnumVariantContent } from '#clear-signing/core/solana-payloads.ts'
import { toError } from '#core/errors/typed-error.ts'
import { encodeArgumentPath, type PathStep } from './argument-path.ts'
import {
  decodeString,
  findPrimitive,
  type Read,
  readPrimitive,
  readUnsigned,
  toHexKind,
  type Value,
} from './read-value.ts'
import { DecoderError, kinds, readTypePool, type TypeEntry } from './type-pool.ts'

export type EnumVariant = EnumVariantContent & { enumId: string; variantIndex: number }
export type SelectedVariant = Pick<EnumVariant, 'enumId' | 'variantIndex'>

export type DecodedInstruction = {
  /** Every single value, with its place as the device names it. */
  leaves: { path: string; value: Value }[]
  selectedEnumVariants: SelectedVariant[]
}

export type InstructionTypes = {
  typePool: Uint8Array
  /** The place of the type of the whole data. */
  rootType: number
  enumVariants: readonly EnumVariant[]
}

// Types and data come from outside and may be made to harm.
const MOST_VISITS = 100_000
const DEEPEST = 64

/** Never throws: what cannot be read is an error of its own. */
export function decodeInstruction(
  { typePool, rootType, enumVariants }: InstructionTypes,
  data: Uint8Array,
): { data: DecodedInstruction } | { error: Error } {
  try {
    const walk = new InstructionDataDecoder(readTypePool(typePool), enumVariants, data)
    walk.decode(rootType, [], 0)
    return { data: { leaves: walk.leaves, selectedEnumVariants: walk.selected } }
  } catch (thrown) {
    const error = toError(thrown)
    const isExpected = error instanceof DecoderError
    return { error: isExpected ? error : new Error(`internal decoder error: ${error.message}`) }
  }
}

type Place = { entry: TypeEntry; path: PathStep[]; depth: number }

class InstructionDataDecoder {
  readonly leaves: DecodedInstruction['leaves'] = []
  readonly selected: SelectedVariant[] = []
  private offset = 0
  private visits = 0
  private readonly pool: readonly TypeEntry[]
  private readonly variants: readonly EnumVariant[]
  private readonly data: Uint8Array

  constructor(pool: readonly TypeEntry[], variants: readonly EnumVariant[], data: Uint8Array) {
    this.pool = pool
    this.variants = variants
    this.data = data
  }

  decode(ref: number | undefined, path: PathStep[], depth: number): void {
    const entry = this.visit(ref, depth)
    const handler = this.handlers[entry.kind]
    if (handler) handler({ entry, path, depth })
    else if (entry.kind === kinds.SHORT_U16 || findPrimitive(entry.kind)) {
      this.emit(path, this.take(readPrimitive(this.data, this.offset, entry.kind)))
    } else throw new DecoderError(`decoder: unhandled kind 0x${toHexKind(entry.kind)}`)
  }

  private readonly handlers: Record<number, (place: Place) => void> = {
    [kinds.BYTES_FIXED]: ({ entry, path }) => this.emit(path, this.run(entry.size)),
    [kinds.BYTES_REMAINDER]: ({ path }) => this.emit(path, this.run(this.left)),
    [kinds.STRING_FIXED]: ({ entry, path }) =>
      this.emit(path, decodeString(this.run(entry.size), entry.encoding)),
    [kinds.STRING_PREFIXED]: ({ entry, path }) =>
      this.emit(path, decodeString(this.run(this.prefix(entry)), entry.encoding)),

    [kinds.STRUCT]: place => this.members(place),
    [kinds.TUPLE]: place => this.members(place),
    [kinds.HIDDEN_PREFIX]: ({ entry: { refs }, path, depth }) => {
      this.hidden(refs[0], depth)
      this.decode(refs[1], path, depth + 1)
    },
    [kinds.HIDDEN_SUFFIX]: ({ entry: { refs }, path, depth }) => {
      this.decode(refs[0], path, depth + 1)
      this.hidden(refs[1], depth)
    },

    [kinds.OPTION_DYNAMIC]: place => {
      if (this.prefix(place.entry)) this.inner(place, 0)
    },
    [kinds.OPTION_FIXED]: place => {
      if (this.prefix(place.entry)) return this.inner(place, 0)
      const size = this.fixedSize(place.entry.refs[0], place.depth + 1)
      if (size > this.left) throw new DecoderError('truncated OPTION_FIXED skip')
      this.offset += size
    },
    [kinds.OPTION_ZEROABLE]: place => {
      const { sentinel } = place.entry
      const isMissing =
        sentinel.length <= this.left &&
        sentinel.every((byte, index) => this.data[this.offset + index] === byte)
      if (isMissing) this.offset += sentinel.length
      else this.inner(place, 0)
    },
    [kinds.OPTION_REMAINDER]: place => {
      if (this.left > 0) this.inner(place, 0)
    },

    [kinds.ARRAY_FIXED]: place => this.elements(place, place.entry.size),
    [kinds.ARRAY_PREFIXED]: place => this.elements(place, this.prefix(place.entry)),
    [kinds.ARRAY_REMAINDER]: place => {
      for (let index = 0; this.left > 0; index++) this.inner(place, index)
    },

    [kinds.ENUM]: ({ entry, path, depth }) => {
      const { enumId, prefixKind: discriminantKind } = entry
      const variantIndex = this.prefix(entry)
      this.select({ enumId, variantIndex })
      const variant = this.variants.find(
        one => one.enumId === enumId && one.variantIndex === variantIndex,
      )
      this.emit(path, variant?.variantName ?? variantIndex)
      if (!variant || variant.kind === 0) return
      if (variant.kind === 2) {
        const step = { parent: kinds.ENUM, value: variantIndex, discriminantKind }
        this.decode(variant.payload, [...path, step], depth + 1)
      } else this.run(variant.size ?? 0, 'RAW_SIZE variant payload')
    },
  }

  private members(place: Place): void {
    for (const index of place.entry.refs.keys()) this.inner(place, index, index)
  }

  private elements(place: Place, count: number): void {
    for (let index = 0; index < count; index++) this.inner(place, index)
  }

  private inner({ entry, path, depth }: Place, value: number, member = 0): void {
    this.decode(entry.refs[member], [...path, { parent: entry.kind, value }], depth + 1)
  }

  /** Read like everything else, but told to nobody. */
  private hidden(ref: number | undefined, depth: number): void {
    const shown = this.leaves.length
    this.decode(ref, [], depth + 1)
    this.leaves.length = shown
  }

  /** Every look at a type counts, also without data: types may lead to each other without end. */
  private visit(ref: number | undefined, depth: number): TypeEntry {
    if (++this.visits > MOST_VISITS) {
      throw new DecoderError(`exceeded ${MOST_VISITS} node visits`)
    }
    if (depth > DEEPEST) {
      throw new DecoderError(`exceeded max nesting depth ${DEEPEST} (recursive type pool?)`)
    }
    const entry = this.pool[ref ?? -1]
    if (!entry) throw new DecoderError(`no type ${ref} in the pool`)
    return entry
  }

  private fixedSize(ref: number | undefined, depth: number): number {
    const { kind, size, refs, prefixKind } = this.visit(ref, depth)
    const sizeOf = (inner: number | undefined) => this.fixedSize(inner, depth + 1)
    const primitive = findPrimitive(kind)
    if (primitive) return primitive.width
    switch (kind) {
      case kinds.BYTES_FIXED:
      case kinds.STRING_FIXED:
        return size
      case kinds.STRUCT:
      case kinds.TUPLE:
      case kinds.HIDDEN_PREFIX:
      case kinds.HIDDEN_SUFFIX:
        return refs.reduce((sum, inner) => sum + sizeOf(inner), 0)
      case kinds.ARRAY_FIXED:
        return size * sizeOf(refs[0])
      case kinds.OPTION_FIXED:
        return (findPrimitive(prefixKind)?.width ?? 1) + sizeOf(refs[0])
      case kinds.OPTION_ZEROABLE:
        return sizeOf(refs[0])
      default:
        throw new DecoderError('OPTION_FIXED with variable-size inner is not supported')
    }
  }

  private emit(steps: PathStep[], value: Value): void {
    const path = encodeArgumentPath(steps)
    if (path !== undefined) this.leaves.push({ path, value })
  }

  private select(variant: SelectedVariant): void {
    const isKnown = this.selected.some(
      one => one.enumId === variant.enumId && one.variantIndex === variant.variantIndex,
    )
    if (!isKnown) this.selected.push(variant)
  }

  private get left(): number {
    return this.data.length - this.offset
  }

  private take<Result>({ value, end }: Read<Result>): Result {
    this.offset = end
    return value
  }

  private prefix({ prefixKind }: TypeEntry): number {
    return this.take(readUnsigned(this.data, this.offset, prefixKind || kinds.U8))
  }

  private run(length: number, what = 'bytes'): Uint8Array {
    if (length > this.left) throw new DecoderError(`truncated ${what}`)
    this.offset += length
    return this.data.subarray(this.offset - length, this.offset)
  }
}
