import {
  keccak256,
  parseSignature,
  parseTransaction,
  serializeTransaction,
  type TransactionSerializable,
} from 'viem'
import { withHexPrefix } from '#device/apdu/hex.ts'

/** The signature is that of the device: 65 bytes in hexadecimal. */
export function combineEvmTransaction(unsigned: string, signatures: string[]): string {
  const [signature] = signatures
  if (!signature || signatures.length !== 1)
    throw new Error(`EVM combine expects exactly one signature, got ${signatures.length}`)
  const transaction = parseTransaction(withHexPrefix(unsigned)) as TransactionSerializable
  return serializeTransaction(transaction, parseSignature(withHexPrefix(signature)))
}

export function getTransactionHash(signed: string): string {
  return keccak256(withHexPrefix(signed))
}
