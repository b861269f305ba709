import { bytesToHex, concatBytes } from '@noble/hashes/utils.js'
import { ByteReader } from '#coins/bitcoin/bytes/byte-reader.ts'
import { requireData } from '../bitcoin-app.ts'
import { type BlockJob, BlockReader } from './block-reader.ts'
import { type TransactionVersion, takeVersion } from './transaction-version.ts'

/** An input of the transaction that is to be signed. */
export type NewInput = {
  hash: Uint8Array
  index: number
  /** Absent when the wallet says nothing of it. */
  amount?: bigint
  /** The device has seen the transaction that the amount comes from. */
  isTrusted: boolean
  sequence: number
  /** Empty for inputs that are not signed next. */
  script: Uint8Array
  /** The same for the same coin, worth the same, with the same sequence. */
  id: string
}

export type NewInputs = TransactionVersion & { inputs: NewInput[] }

/** Gives the outpoint, 36 bytes, and the amount, 8 bytes. */
export type OpenTrustedInput = (trustedInput: Uint8Array) => Uint8Array

/** What the first byte of an input says of the bytes that follow. */
const OUTPOINT = 0x00
const TRUSTED_INPUT = 0x01
const OUTPOINT_WITH_AMOUNT = 0x02

export function* readNewInputs(
  openTrustedInput: OpenTrustedInput,
  currencyId: string,
): BlockJob<NewInputs> {
  const blocks = new BlockReader()
  const version = yield* takeVersion(blocks)
  if (currencyId === 'zcash') yield* blocks.take(4) // the rules that it is signed for
  const inputs: NewInput[] = []
  for (let left = yield* blocks.takeVarInt(); left > 0; left--) {
    const [kind] = yield* blocks.take(1)
    const coin = yield* readCoin(blocks, kind, openTrustedInput)
    if (currencyId === 'decred') yield* blocks.take(1) // the tree of the coin
    const script = yield* blocks.takeVarSlice()
    const sequence = yield* blocks.take(4)
    const reader = new ByteReader(coin)
    inputs.push({
      hash: reader.readSlice(32),
      index: reader.readUInt32(),
      amount: reader.available > 0 ? BigInt(reader.readUInt64()) : undefined,
      isTrusted: kind === TRUSTED_INPUT,
      sequence: new ByteReader(sequence).readUInt32(),
      script,
      id: bytesToHex(concatBytes(coin, sequence)),
    })
  }
  blocks.end()
  return { ...version, inputs }
}

function* readCoin(
  blocks: BlockReader,
  kind: number | undefined,
  openTrustedInput: OpenTrustedInput,
): BlockJob<Uint8Array> {
  if (kind === TRUSTED_INPUT) return openTrustedInput(yield* blocks.takeVarSlice())
  requireData(kind === OUTPOINT || kind === OUTPOINT_WITH_AMOUNT)
  return yield* blocks.take(kind === OUTPOINT ? 36 : 44)
}
