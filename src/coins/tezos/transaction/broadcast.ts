import { blake2b } from '@noble/hashes/blake2.js'
import { hexToBytes } from '@noble/hashes/utils.js'
import { z } from 'zod'
import { UsedNonceError } from '#core/errors/coin-errors.ts'
import { toError } from '#core/errors/typed-error.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { writeOperationHash } from '../address.ts'
import { getLatestBlock, hasOperation } from '../node/ask-indexer.ts'
import { askNode, getHead, listHashes, readReasons } from '../node/ask-node.ts'

/** What a node takes, it passes on. */
export async function broadcast(context: CoinApiContext, signed: string): Promise<string> {
  try {
    const name = z.string().startsWith('o')
    return await askNode(context, name, '/injection/operation?chain=main', signed)
  } catch (error) {
    const reasons = readReasons(error)
    if (!reasons) throw error
    const isUsed = reasons.some(({ id }) => id.endsWith('.counter_in_the_past'))
    const Refusal = isUsed ? UsedNonceError : Error
    throw new Refusal(toError(error).message)
  }
}

export const hashSigned = (signed: string): string =>
  writeOperationHash(blake2b(hexToBytes(signed), { dkLen: 32 }))

const waiting = z.object({ validated: z.array(z.looseObject({ hash: z.string() })).default([]) })

/**
 * In a block, or waiting for one. The indexer reads each block a little later than the node has it:
 * what stands in these must not count as lost.
 */
export async function hasTransaction(context: CoinApiContext, hash: string): Promise<boolean> {
  const { validated } = await askNode(context, waiting, '/chains/main/mempool/pending_operations')
  if (validated.some(one => one.hash === hash)) return true
  const { height } = await getLatestBlock(context)
  if (await hasOperation(context, hash)) return true
  const newer = (await getHead(context)).level - height
  if (newer > MOST_UNREAD) throw new Error('The indexer of Tezos is behind')
  const blocks = Array.from({ length: Math.max(0, newer) }, (_, age) => listHashes(context, age))
  return (await Promise.all(blocks)).flat().includes(hash)
}

const MOST_UNREAD = 20
