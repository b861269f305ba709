import { numberToBytesLE } from '@noble/curves/utils.js'
import { blake2b } from '@noble/hashes/blake2.js'
import { bytesToHex, concatBytes, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import type { SubmissionForm } from '../device-transaction.ts'

/** The chain's hash function, which differs for each purpose. */
export const kaspaHash = (purpose: string, ...parts: Uint8Array[]): Uint8Array =>
  blake2b(concatBytes(...parts), { dkLen: 32, key: utf8ToBytes(purpose) })

/** The lowest byte first. */
export const uint = (value: number | bigint, length: number): Uint8Array =>
  numberToBytesLE(BigInt(value), length)

export function withLength(hex: string): Uint8Array {
  const bytes = hexToBytes(hex)
  return concatBytes(uint(bytes.length, 8), bytes)
}

type Transaction = SubmissionForm['transaction']
type Named = {
  transaction: Omit<Transaction, 'inputs'> & {
    inputs: Pick<Transaction['inputs'][number], 'previousOutpoint' | 'sequence'>[]
    /** In hexadecimal. The wallet's own payments have none. */
    payload?: string
  }
}

/** It does not depend on the signatures. */
export function getTransactionId({ transaction }: Named): string {
  const { version, inputs, outputs, lockTime, subnetworkId, payload = '' } = transaction
  const noBytes = uint(0, 8)
  const id = kaspaHash(
    'TransactionID',
    uint(version, 2),
    uint(inputs.length, 8),
    ...inputs.flatMap(({ previousOutpoint: { transactionId, index }, sequence }) => [
      hexToBytes(transactionId),
      uint(index, 4),
      noBytes, // in place of the signature
      uint(sequence, 8),
    ]),
    uint(outputs.length, 8),
    ...outputs.flatMap(({ amount, scriptPublicKey: { version, scriptPublicKey } }) => [
      uint(amount, 8),
      uint(version, 2),
      withLength(scriptPublicKey),
    ]),
    uint(lockTime, 8),
    hexToBytes(subnetworkId),
    uint(0, 8), // gas
    withLength(payload),
  )
  return bytesToHex(id)
}
