import { hexToBytes } from '@noble/hashes/utils.js'
import { TransactionExpired, UsedNonceError } from '#core/errors/coin-errors.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { askIndexer } from '../node/ask-indexer.ts'
import { askNode } from '../node/ask-node.ts'
import { hashExtrinsic, LIFETIME_BLOCKS } from './encode-transaction.ts'

const ALREADY_KNOWN = 1013
const known: Record<string, new (message: string) => Error> = {
  'Transaction is outdated': UsedNonceError,
  'Transaction has an ancient birth block': TransactionExpired,
}

export async function broadcast(context: CoinApiContext, signed: string): Promise<string> {
  try {
    return await askNode<string>(context, 'author_submitExtrinsic', [signed])
  } catch (error) {
    if (!isErrorNamed(error, 'NodeRefusal')) throw error
    const { code, data } = error as Error & { code?: number; data?: unknown }
    if (code === ALREADY_KNOWN) return hashSigned(signed)
    // The message names the kind of refusal only.
    const reason = typeof data === 'string' ? data : error.message
    const Known = Object.hasOwn(known, reason) ? known[reason] : undefined
    throw Known ? new Known(reason) : new Error(reason)
  }
}

export const hashSigned = (signed: string): string => hashExtrinsic(hexToBytes(signed.slice(2)))

const BLOCKS_AT_ONCE = 8

/**
 * Waiting, or in one of the blocks that could take it: nodes find no transaction by its name. Older
 * blocks are the indexer's, which is behind by some of the newest.
 */
export async function hasTransaction(context: CoinApiContext, hash: string): Promise<boolean> {
  const isMeant = (signed: string) => hashSigned(signed) === hash
  const waiting = await askNode<string[]>(context, 'author_pendingExtrinsics')
  if (waiting.some(isMeant)) return true

  const { number } = await askNode<{ number: string }>(context, 'chain_getHeader')
  const latest = Number(number)
  const first = Math.max(1, latest - LIFETIME_BLOCKS)
  const heights = Array.from({ length: latest - first + 1 }, (_, index) => latest - index)
  const hashes = await askNode<(string | null)[]>(context, 'chain_getBlockHash', [heights])
  for (let start = 0; start < hashes.length; start += BLOCKS_AT_ONCE) {
    const blocks = await Promise.all(
      hashes.slice(start, start + BLOCKS_AT_ONCE).map(block => listExtrinsics(context, block)),
    )
    if (blocks.flat().some(isMeant)) return true
  }
  return !!(await askIndexer<object>(context, '/api/scan/extrinsic', { hash }))
}

async function listExtrinsics(context: CoinApiContext, hash: string | null): Promise<string[]> {
  const found = await askNode<{ block: { extrinsics: string[] } } | null>(
    context,
    'chain_getBlock',
    [hash],
  )
  if (!found) throw new Error(`The node has no block ${hash}`)
  return found.block.extrinsics
}
