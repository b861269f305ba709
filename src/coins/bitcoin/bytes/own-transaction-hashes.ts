import { blake256 } from '@noble/hashes/blake1.js'
import { blake2b } from '@noble/hashes/blake2.js'
import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { InvalidTransactionBytes } from '../errors.ts'
import { ByteWriter } from './byte-writer.ts'
import type { TransactionRecord } from './transaction-record.ts'

const NONE = new Uint8Array()

/** Without signatures, as a serialisation of its own kind. */
export function hashDecredTransaction(transaction: TransactionRecord): Uint8Array {
  const { version, inputs, outputs = [], locktime = NONE, nExpiryHeight = NONE } = transaction
  const writer = new ByteWriter()
    .writeSlice(version.slice(0, 2))
    .writeSlice(Uint8Array.of(WITHOUT_WITNESS, 0))
    .writeVarInt(inputs.length)
  for (const { prevout, tree = Uint8Array.of(0), sequence } of inputs)
    writer.writeSlice(prevout).writeSlice(tree).writeSlice(sequence)
  writer.writeVarInt(outputs.length)
  for (const { amount, script } of outputs)
    writer.writeSlice(amount).writeSlice(SCRIPT_VERSION).writeVarSlice(script)
  return blake256(writer.writeSlice(locktime).writeSlice(nExpiryHeight).buffer())
}

const WITHOUT_WITNESS = 1
const SCRIPT_VERSION = new Uint8Array(2)

/** Of version 5 (ZIP 244), for transactions that are all transparent. */
export function hashZcashTransaction(transaction: TransactionRecord): Uint8Array {
  const { version, nVersionGroupId = NONE, consensusBranchId = NONE } = transaction
  const { inputs, outputs = [], locktime = NONE, nExpiryHeight = NONE } = transaction
  if (transaction.sapling || transaction.orchard)
    throw new InvalidTransactionBytes('Only the network names transactions with shielded parts')
  const outputBytes = outputs.map(({ amount, script }) =>
    new ByteWriter().writeSlice(amount).writeVarSlice(script).buffer(),
  )
  const transparent = [
    hashForPurpose('ZTxIdPrevoutHash', ...inputs.map(({ prevout }) => prevout)),
    hashForPurpose('ZTxIdSequencHash', ...inputs.map(({ sequence }) => sequence)),
    hashForPurpose('ZTxIdOutputsHash', ...outputBytes),
  ]
  const header = [version, nVersionGroupId, consensusBranchId, locktime, nExpiryHeight]
  return hashForPurpose(
    concatBytes(utf8ToBytes('ZcashTxHash_'), consensusBranchId),
    hashForPurpose('ZTxIdHeadersHash', ...header),
    hashForPurpose('ZTxIdTranspaHash', ...transparent),
    hashForPurpose('ZTxIdSaplingHash'),
    hashForPurpose('ZTxIdOrchardHash'),
  )
}

/** As Zcash and its relatives hash: what is meant for one purpose says nothing for another. */
export function hashForPurpose(purpose: string | Uint8Array, ...parts: Uint8Array[]): Uint8Array {
  const personalization = typeof purpose === 'string' ? utf8ToBytes(purpose) : purpose
  return blake2b(concatBytes(...parts), { dkLen: 32, personalization })
}
