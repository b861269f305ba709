import { equalBytes } from '@noble/curves/utils.js'
import { hmac } from '@noble/hashes/hmac.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { concatBytes, randomBytes } from '@noble/hashes/utils.js'
import { readBytes } from '../../../../device/bytes.ts'
import { requireData } from '../bitcoin-app.ts'
import { type BlockJob, BlockReader } from './block-reader.ts'
import type { ReadSource } from './other-sources.ts'
import { takeVersion } from './transaction-version.ts'

const MARK = Uint8Array.of(0x32, 0x00)
/** The mark, two random bytes, the outpoint and the amount. */
const CONTENT_LENGTH = 48
const SEAL_LENGTH = 8

/**
 * The device's own word for what an output is worth, which it hands out when it has seen the whole
 * transaction and knows again by its seal.
 */
export function createTrustedInputs(readSource: ReadSource = readOutput) {
  const secret = randomBytes(32)
  const seal = (content: Uint8Array) => hmac(sha256, secret, content).slice(0, SEAL_LENGTH)
  return {
    *read(): BlockJob<Uint8Array> {
      const content = concatBytes(MARK, randomBytes(2), yield* readSource())
      return concatBytes(content, seal(content))
    },

    /** The outpoint, 36 bytes, and the amount, 8 bytes. */
    open(trustedInput: Uint8Array): Uint8Array {
      const content = trustedInput.slice(0, CONTENT_LENGTH)
      requireData(equalBytes(trustedInput.slice(CONTENT_LENGTH), seal(content)))
      return content.slice(4)
    },
  }
}

/** Reads a transaction, and gives the outpoint and the amount of the output that is asked for. */
function* readOutput(): BlockJob<Uint8Array> {
  const blocks = new BlockReader()
  const index = readBytes(yield* blocks.take(4)).number(4)
  blocks.collectTaken()

  yield* takeVersion(blocks)
  for (let left = yield* blocks.takeVarInt(); left > 0; left--) {
    yield* blocks.take(36)
    yield* blocks.takeVarSlice()
    yield* blocks.take(4)
  }
  const amounts: Uint8Array[] = []
  for (let left = yield* blocks.takeVarInt(); left > 0; left--) {
    amounts.push(yield* blocks.take(8))
    yield* blocks.takeVarSlice()
  }
  yield* blocks.take(4) // lock time
  const body = blocks.collectTaken()
  // The length of what some chains add at the end is no part of the transaction.
  const extraData = yield* blocks.takeVarSlice()
  blocks.end()

  const amount = amounts[index]
  requireData(amount)
  const position = new Uint8Array(4)
  new DataView(position.buffer).setUint32(0, index, true)
  return concatBytes(sha256(sha256(concatBytes(body, extraData))), position, amount)
}
