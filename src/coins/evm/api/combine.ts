import {
  type Hex,
  keccak256,
  parseSignature,
  parseTransaction,
  serializeTransaction,
  type TransactionSerializable,
} from 'viem'

/** The signature is that of the device: 65 bytes in hexadecimal. */
export function combineEvmTransaction(unsigned: string, signatures: string[]): string {
  const [signature] = signatures
  if (!signature || signatures.length !== 1)
    throw new Error(`EVM combine expects exactly one signature, got ${signatures.length}`)
  const transaction = parseTransaction(withPrefix(unsigned)) as TransactionSerializable
  return serializeTransaction(transaction, parseSignature(withPrefix(signature)))
}

export function getTransactionHash(signed: string): string {
  return keccak256(withPrefix(signed))
}

function withPrefix(text: string): Hex {
  return text.startsWith('0x') ? (text as Hex) : `0x${text}`
}
