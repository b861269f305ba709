import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { TransactionExpired } from '#core/errors/coin-errors.ts'
import { takeOnlySignature } from '#core/generic-bridge/coin-api-defaults.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { findOnService, isHttpError, isKnownTo } from '#core/network/network-errors.ts'
import { askIndexer, askNode, submitToNode } from '../node/ask-node.ts'
import { encodeSigned, hashSigned } from './encode-transaction.ts'

/** Puts the device's signature before what it signed. All are in hexadecimal. */
export function combine(transaction: string, signatures: string[]): string {
  const signature = takeOnlySignature('Algorand', signatures)
  return bytesToHex(encodeSigned(hexToBytes(transaction), hexToBytes(signature)))
}

export const hashOf = (signed: string): string => hashSigned(hexToBytes(signed))

export async function broadcast(context: CoinApiContext, signed: string): Promise<string> {
  try {
    return (await submitToNode(context, hexToBytes(signed))).txId
  } catch (error) {
    if (!isHttpError(error) || error.status !== 400) throw error
    if (/already in ledger/.test(error.message)) return hashOf(signed)
    const isLate = /txn dead/.test(error.message)
    throw isLate ? new TransactionExpired(undefined, {}, { cause: error }) : error
  }
}

/** The node remembers the newest ones and those that wait, the indexer all that are in a block. */
export async function hasTransaction(context: CoinApiContext, hash: string): Promise<boolean> {
  type Answer = { txn?: object; 'pool-error'?: string; 'confirmed-round'?: number }
  const path = `/v2/transactions/pending/${hash}`
  const pending = await findOnService(askNode<Answer>(context, path))
  // One that the node has thrown out again is as good as unknown.
  if (pending?.txn && (pending['confirmed-round'] || !pending['pool-error'])) return true
  return isKnownTo(askIndexer(context, `/v2/transactions/${hash}`), hash)
}
