import { hexToBytes } from '@noble/hashes/utils.js'
import { UsedNonceError } from '#core/errors/coin-errors.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { isHttpError } from '#core/network/network-errors.ts'
import { postStacksTransaction } from '../node/ask-indexer.ts'
import { hashSigned } from './encode-transaction.ts'

/** Another transaction has the number, in a block or in the queue. */
const usedNonces = ['BadNonce', 'ConflictingNonceInMempool']

export async function broadcast(_context: CoinApiContext, signed: string): Promise<string> {
  try {
    await postStacksTransaction(hexToBytes(signed.replace(/^0x/, '')))
  } catch (error) {
    const reason = isHttpError(error) && error.status === 400 ? readReason(error.body) : undefined
    if (!reason) throw error
    throw usedNonces.includes(reason) ? new UsedNonceError(reason) : new Error(reason)
  }
  return hashSigned(signed)
}

function readReason(body: unknown): string | undefined {
  const { reason } = (body instanceof Object ? body : {}) as { reason?: unknown }
  return typeof reason === 'string' ? reason : undefined
}
