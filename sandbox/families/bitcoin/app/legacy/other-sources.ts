import { concatBytes } from '@noble/hashes/utils.js'
import type { Transaction } from 'bitcoinjs-lib'
import { ByteReader } from '#coins/bitcoin/bytes/byte-reader.ts'
import { ByteWriter } from '#coins/bitcoin/bytes/byte-writer.ts'
import { readBytes } from '../../../../device/bytes.ts'
import { DecredTransaction } from '../../chain/formats/decred-format.ts'
import { ZcashTransaction } from '../../chain/formats/zcash-format.ts'
import { requireData } from '../bitcoin-app.ts'
import { type BlockJob, BlockReader } from './block-reader.ts'

/** Reads a transaction, and gives the outpoint and the amount of the output that is asked for. */
export type ReadSource = () => BlockJob<Uint8Array>

/** By currency id, where the chain writes transactions in a way of its own. */
export const otherSources: Partial<Record<string, ReadSource>> = {
  decred: readDecredSource,
  zcash: readZcashSource,
}

function* readDecredSource(): BlockJob<Uint8Array> {
  const blocks = new BlockReader()
  const index = readBytes(yield* blocks.take(4)).number(4)
  const source = new DecredTransaction()
  const takeNumber = function* () {
    return new ByteReader(yield* blocks.take(4)).readUInt32()
  }
  requireData((yield* takeNumber()) === source.version)
  for (let left = yield* blocks.takeVarInt(); left > 0; left--) {
    const hash = yield* blocks.take(32)
    const outputIndex = yield* takeNumber()
    yield* blocks.take(1) // the tree
    yield* blocks.takeVarSlice()
    source.addInput(hash, outputIndex, yield* takeNumber())
  }
  for (let left = yield* blocks.takeVarInt(); left > 0; left--) {
    const value = BigInt(new ByteReader(yield* blocks.take(8)).readUInt64())
    yield* blocks.take(2) // the version of the script
    source.addOutput(yield* blocks.takeVarSlice(), value)
  }
  source.locktime = yield* takeNumber()
  source.expiryHeight = yield* takeNumber()
  blocks.end()
  return describeOutput(source, index)
}

/** The whole transaction, as it stands in the chain. */
function* readZcashSource(): BlockJob<Uint8Array> {
  const blocks = new BlockReader()
  const index = readBytes(yield* blocks.take(4)).number(4)
  blocks.collectTaken()
  yield* blocks.take(20)
  for (let left = yield* blocks.takeVarInt(); left > 0; left--) {
    yield* blocks.take(36)
    yield* blocks.takeVarSlice()
    yield* blocks.take(4)
  }
  for (let left = yield* blocks.takeVarInt(); left > 0; left--) {
    yield* blocks.take(8)
    yield* blocks.takeVarSlice()
  }
  yield* blocks.take(3)
  blocks.end()
  return describeOutput(ZcashTransaction.read(blocks.collectTaken()), index)
}

function describeOutput(source: Transaction, index: number): Uint8Array {
  const output = source.outs[index]
  requireData(output)
  const place = new ByteWriter().writeUInt32(index).writeUInt64(output.value).buffer()
  return concatBytes(source.getHash(), place)
}
