import { sha256 } from '@noble/hashes/sha2.js'
import { ByteWriter } from './byte-writer.ts'
import { hashDecredTransaction, hashZcashTransaction } from './own-transaction-hashes.ts'
import type { TransactionRecord } from './transaction-record.ts'

const NONE = new Uint8Array()
const ZCASH_V5_VERSION = [0x05, 0x00, 0x00, 0x80]
const ZERO = new Uint8Array(4)
const SEGWIT_MARKER = Uint8Array.of(0x00, 0x01)

/** Without additionals and witness these are the bytes whose hash names the transaction. */
export function serializeTransactionForDevice(
  transaction: TransactionRecord,
  skipWitness: boolean,
  timestamp = NONE,
  additionals: string[] = [],
): Uint8Array {
  const { version, nVersionGroupId = NONE, inputs, outputs, locktime } = transaction
  const { consensusBranchId = ZERO, nExpiryHeight, extraData = NONE } = transaction
  const witness = skipWitness ? undefined : transaction.witness
  const header = additionals.includes('zcash')
    ? [version, nVersionGroupId, consensusBranchId, locktime ?? ZERO, nExpiryHeight ?? ZERO]
    : [version, timestamp, nVersionGroupId]
  const end = [witness ?? NONE, locktime ?? NONE, nExpiryHeight ?? NONE, extraData]
  const isScriptOmitted = additionals.includes('decred') || additionals.includes('bech32')

  const writer = new ByteWriter()
  for (const field of header) writer.writeSlice(field)
  if (witness) writer.writeSlice(SEGWIT_MARKER)
  writer.writeVarInt(inputs.length)
  for (const { prevout, script, sequence } of inputs) {
    writer
      .writeSlice(prevout)
      .writeVarSlice(isScriptOmitted ? NONE : script)
      .writeSlice(sequence)
  }
  writer.writeSlice(serializeTransactionOutputs(transaction))
  if (outputs && locktime) for (const field of end) writer.writeSlice(field)
  return writer.buffer()
}

/** Nothing while the transaction has no list of outputs. */
export function serializeTransactionOutputs({ outputs }: TransactionRecord): Uint8Array {
  if (!outputs) return NONE
  const writer = new ByteWriter().writeVarInt(outputs.length)
  for (const { amount, script } of outputs) writer.writeSlice(amount).writeVarSlice(script)
  return writer.buffer()
}

/** As inputs name the transaction that they spend from: the reverse of what people see. */
export function hashTransaction(transaction: TransactionRecord): Uint8Array {
  const { version, inputs } = transaction
  if (inputs.some(({ tree }) => tree)) return hashDecredTransaction(transaction)
  if (ZCASH_V5_VERSION.every((byte, index) => byte === version[index]))
    return hashZcashTransaction(transaction)
  return sha256(sha256(serializeTransactionForDevice(transaction, true)))
}
