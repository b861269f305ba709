import { ByteReader } from '#coins/bitcoin/bytes/byte-reader.ts'
import type { BlockJob, BlockReader } from './block-reader.ts'

export type TransactionVersion = {
  version: number
  /** 4 bytes, on chains that forked off from Zcash. The top bit of the version announces them. */
  versionGroupId?: Uint8Array
}

export function* takeVersion(blocks: BlockReader): BlockJob<TransactionVersion> {
  const version = new ByteReader(yield* blocks.take(4)).readInt32()
  return version < 0 ? { version, versionGroupId: yield* blocks.take(4) } : { version }
}
