import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import type { Transaction } from 'bitcoinjs-lib'
import { ByteWriter } from '#coins/bitcoin/bytes/byte-writer.ts'
import { hashForPurpose as hash } from '#coins/bitcoin/bytes/own-transaction-hashes.ts'

/** The rules that signatures are made for, by currency id, where the chain forked off from Zcash. */
export const overwinterBranches: Partial<Record<string, number>> = { komodo: 0x76b809bb }

export type OverwinterInput = {
  transaction: Transaction
  versionGroupId: Uint8Array
  /** As the transaction holds it. */
  expiryHeight: Uint8Array
  index: number
  script: Uint8Array
  amount: bigint
  hashType: number
  branchId: number
}

const NO_SHIELDED_PARTS = new Uint8Array(3 * 32)
const NO_SHIELDED_VALUE = new Uint8Array(8)

/** What a signature of a transaction of version 4 stands for (ZIP 243). */
export function hashForOverwinter(input: OverwinterInput): Uint8Array {
  const { transaction, index, script, amount, hashType, branchId } = input
  const { ins, outs, version, locktime } = transaction
  const outpoints = ins.map(({ hash, index }) =>
    new ByteWriter().writeSlice(hash).writeUInt32(index).buffer(),
  )
  const sequences = ins.map(({ sequence }) => new ByteWriter().writeUInt32(sequence).buffer())
  const outputs = outs.map(({ value, script }) =>
    new ByteWriter().writeUInt64(value).writeVarSlice(script).buffer(),
  )
  const signed = new ByteWriter()
    .writeInt32(version)
    .writeSlice(input.versionGroupId)
    .writeSlice(hash('ZcashPrevoutHash', ...outpoints))
    .writeSlice(hash('ZcashSequencHash', ...sequences))
    .writeSlice(hash('ZcashOutputsHash', ...outputs))
    .writeSlice(NO_SHIELDED_PARTS)
    .writeUInt32(locktime)
    .writeSlice(input.expiryHeight)
    .writeSlice(NO_SHIELDED_VALUE)
    .writeUInt32(hashType)
    .writeSlice(outpoints[index] ?? new Uint8Array())
    .writeVarSlice(script)
    .writeUInt64(amount)
    .writeSlice(sequences[index] ?? new Uint8Array())
  const branch = new ByteWriter().writeUInt32(branchId).buffer()
  return hash(concatBytes(utf8ToBytes('ZcashSigHash'), branch), signed.buffer())
}
