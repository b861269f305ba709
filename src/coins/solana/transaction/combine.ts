import { hexToBytes } from '@noble/hashes/utils.js'
import {
  type Address,
  address,
  appendTransactionMessageInstructions,
  type Blockhash,
  compileTransaction,
  createTransactionMessage,
  getBase64Decoder,
  getBase64Encoder,
  getCompiledTransactionMessageDecoder,
  getCompiledTransactionMessageEncoder,
  getTransactionDecoder,
  getTransactionEncoder,
  type Instruction,
  pipe,
  setTransactionMessageFeePayer,
  setTransactionMessageLifetimeUsingBlockhash,
  type Transaction,
} from '@solana/kit'
import { UnfitAppTransaction } from '#core/errors/coin-errors.ts'
import { takeOnlySignature } from '#core/generic-bridge/coin-api-defaults.ts'
import type { Blockhash as LatestBlockhash } from '../node/ask-node.ts'

// Between the wallet's parts a transaction is a text: base64 of what the chain takes.

export function compileMessage(
  sender: string,
  instructions: Instruction[],
  { blockhash, lastValidBlockHeight }: LatestBlockhash,
): Transaction {
  const lifetime = {
    blockhash: blockhash as Blockhash,
    lastValidBlockHeight: BigInt(lastValidBlockHeight),
  }
  return pipe(
    createTransactionMessage({ version: 'legacy' }),
    message => setTransactionMessageFeePayer(address(sender), message),
    message => setTransactionMessageLifetimeUsingBlockhash(lifetime, message),
    message => appendTransactionMessageInstructions(instructions, message),
    compileTransaction,
  )
}

export const writeTransaction = (transaction: Transaction): string =>
  getBase64Decoder().decode(getTransactionEncoder().encode(transaction))

export function readTransaction(wire: string | Uint8Array): Transaction {
  try {
    const bytes = typeof wire === 'string' ? getBase64Encoder().encode(wire) : wire
    const transaction = getTransactionDecoder().decode(bytes)
    decodeMessage(transaction)
    return transaction
  } catch (cause) {
    throw new UnfitAppTransaction('Invalid or unsupported raw transaction', {}, { cause })
  }
}

const decodeMessage = ({ messageBytes }: Transaction) =>
  getCompiledTransactionMessageDecoder().decode(messageBytes)

/** The message as nodes take it for its fee. */
export const writeMessage = ({ messageBytes }: Transaction): string =>
  getBase64Decoder().decode(messageBytes)

export const getFeePayer = (transaction: Transaction): Address | undefined =>
  decodeMessage(transaction).staticAccounts[0]

export const getRecentBlockhash = (transaction: Transaction): string =>
  decodeMessage(transaction).lifetimeToken

export function withBlockhash(transaction: Transaction, blockhash: string): Transaction {
  const message = { ...decodeMessage(transaction), lifetimeToken: blockhash }
  const messageBytes = getCompiledTransactionMessageEncoder().encode(message)
  return { ...transaction, messageBytes: messageBytes as Transaction['messageBytes'] }
}

/** Apps fill the places of missing signatures with the same byte throughout, 0 or 1. */
export function hasRealSignature({ signatures }: Pick<Transaction, 'signatures'>): boolean {
  return Object.values(signatures).some(
    signature => signature && !signature.every(byte => byte === signature[0] && byte <= 1),
  )
}

const SIGNATURE_LENGTH = 64

/** Puts the device's signature, in hexadecimal, into its place. */
export function combine(text: string, signatures: string[]): string {
  const signature = takeOnlySignature('Solana', signatures)
  const transaction = readTransaction(text)
  const bytes = hexToBytes(signature)
  if (bytes.length !== SIGNATURE_LENGTH) {
    throw new Error(`Invalid signature length: expected ${SIGNATURE_LENGTH}, got ${bytes.length}`)
  }
  const signer = getFeePayer(transaction)
  if (!signer) throw new Error('Transaction has no account keys to sign with')
  return writeTransaction({
    ...transaction,
    signatures: { ...transaction.signatures, [signer]: bytes as never },
  })
}
