import { concatBytes } from '@noble/hashes/utils.js'
import { ByteReader } from '#coins/bitcoin/bytes/byte-reader.ts'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { StatusError } from '../../../../device/device-app.ts'
import { requireData } from '../bitcoin-app.ts'

/** Work on what comes in blocks. It pauses whenever it needs the next one. */
export type BlockJob<Result> = Generator<undefined, Result, Uint8Array>

/** Reads across the ends of blocks. */
export class BlockReader {
  private bytes = new Uint8Array()
  private taken: Uint8Array[] = []

  /** All that was taken since the last call. */
  collectTaken(): Uint8Array {
    const bytes = concatBytes(...this.taken)
    this.taken = []
    return bytes
  }

  /** Nothing may follow. */
  end(): void {
    requireData(this.bytes.length === 0)
  }

  *take(length: number): BlockJob<Uint8Array> {
    while (this.bytes.length < length) this.bytes = concatBytes(this.bytes, yield)
    const slice = this.bytes.slice(0, length)
    this.bytes = this.bytes.slice(length)
    this.taken.push(slice)
    return slice
  }

  /** Bitcoin's compact size. */
  *takeVarInt(): BlockJob<number> {
    const first = yield* this.take(1)
    const size = longNumbers[first[0] ?? 0]
    const number = size ? concatBytes(first, yield* this.take(size)) : first
    return new ByteReader(number).readVarInt()
  }

  /** The length stands first. */
  *takeVarSlice(): BlockJob<Uint8Array> {
    return yield* this.take(yield* this.takeVarInt())
  }
}

/** How many bytes follow the first one. */
const longNumbers: Partial<Record<number, number>> = { 253: 2, 254: 4, 255: 8 }

/** Hands the blocks of one instruction to a job, which gives its result with the last of them. */
export function createBlockFeed<Result>(startJob: () => BlockJob<Result>) {
  let job: BlockJob<Result> | undefined
  return (block: Uint8Array, isFirst: boolean): Result | undefined => {
    if (isFirst) {
      job = startJob()
      job.next() // up to the first pause, which takes nothing in
    }
    if (!job) throw new StatusError(StatusCodes.SW_BAD_STATE)
    const current = job
    job = undefined // in case of a failure
    const { done, value } = current.next(block)
    if (done) return value
    job = current
    return undefined
  }
}
