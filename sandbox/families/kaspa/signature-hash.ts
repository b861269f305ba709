import { concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { kaspaHash, uint, withLength } from '#coins/kaspa/transaction/transaction-id.ts'

/** An output with its lock in hexadecimal. */
export type ChainOutput = { amount: bigint; script: string }
export type SpendingTransaction = {
  inputs: { transactionId: string; index: number }[]
  outputs: ChainOutput[]
}

const SIGHASH_ALL = 1
const ONE_SIGNATURE = 1
const NO_HASH = new Uint8Array(32)

/** What the owner of one input signs, in a plain payment. */
export function hashForSignature(
  { inputs, outputs }: SpendingTransaction,
  index: number,
  spent: ChainOutput,
): Uint8Array {
  const hash = (...parts: Uint8Array[]) => kaspaHash('TransactionSigningHash', ...parts)
  const outpoints = inputs.map(input =>
    concatBytes(hexToBytes(input.transactionId), uint(input.index, 4)),
  )
  const writeLock = ({ script }: ChainOutput) => concatBytes(uint(0, 2), withLength(script))
  return hash(
    uint(0, 2), // version
    hash(...outpoints),
    hash(...inputs.map(() => uint(0, 8))), // sequences
    hash(...inputs.map(() => uint(ONE_SIGNATURE, 1))),
    outpoints[index] ?? NO_HASH,
    writeLock(spent),
    uint(spent.amount, 8),
    uint(0, 8), // sequence
    uint(ONE_SIGNATURE, 1),
    hash(...outputs.flatMap(output => [uint(output.amount, 8), writeLock(output)])),
    uint(0, 8), // lock time
    new Uint8Array(20), // subnetwork
    uint(0, 8), // gas
    NO_HASH, // payload
    uint(SIGHASH_ALL, 1),
  )
}
