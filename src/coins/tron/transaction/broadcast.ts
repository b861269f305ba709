import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { TransactionExpired } from '#core/errors/coin-errors.ts'
import { takeOnlySignature } from '#core/generic-bridge/coin-api-defaults.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { UnexpectedHttpAnswer } from '#core/network/network-errors.ts'
import { TronInvalidPayloadError } from '../errors.ts'
import { BROADCAST, postToNode, readNodeText } from '../node/ask-node.ts'
import { encodeSigned, hashTransaction } from './encode-transaction.ts'

// What was signed travels as text: four digits with the length of the transaction, the transaction,
// the signature, all in hexadecimal.

const LONGEST_TRANSACTION = 0xffff

export function combine(transaction: string, signatures: string[]): string {
  const signature = takeOnlySignature('Tron', signatures)
  const { length } = transaction
  if (length > LONGEST_TRANSACTION) {
    throw new TronInvalidPayloadError(
      `Tron combine tx too long to length-prefix: ${length} hex chars`,
    )
  }
  return withLength(transaction) + signature
}

export const withLength = (transaction: string): string =>
  transaction.length.toString(16).padStart(4, '0') + transaction

function readSigned(payload: string): { raw: Uint8Array; signature: Uint8Array } {
  const length = Number.parseInt(payload.slice(0, 4), 16)
  const raw = payload.slice(4, 4 + length)
  const signature = payload.slice(4 + length)
  const isHex = [raw, signature].every(part => /^([0-9a-f]{2})+$/i.test(part))
  if (raw.length !== length || !isHex) {
    throw new Error('tron: malformed signed transaction payload')
  }
  return { raw: hexToBytes(raw), signature: hexToBytes(signature) }
}

export const hashSigned = (payload: string): string => hashTransaction(readSigned(payload).raw)

type Answer = { result?: boolean; code?: string; message?: string }

/** A refusal is an answer like any other, with a code. */
export async function broadcast(context: CoinApiContext, payload: string): Promise<string> {
  const { raw, signature } = readSigned(payload)
  const transaction = bytesToHex(encodeSigned(raw, signature))
  const { result, code, message } = await postToNode<Answer>(context, BROADCAST, {
    transaction,
  })
  // The node has it from an earlier try, whose answer was lost.
  if (result || code === 'DUP_TRANSACTION_ERROR') return hashTransaction(raw)
  if (!code) throw new UnexpectedHttpAnswer('The node neither took it nor refused it')
  const reason = `${code}: ${readNodeText(message)}`
  throw code === 'TRANSACTION_EXPIRATION_ERROR' ? new TransactionExpired(reason) : new Error(reason)
}

export async function hasTransaction(context: CoinApiContext, hash: string): Promise<boolean> {
  const path = '/wallet/gettransactionbyid'
  return !!(await postToNode<{ txID?: string }>(context, path, { value: hash })).txID
}
