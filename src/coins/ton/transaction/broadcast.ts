import { Cell } from '@ton/core'
import { z } from 'zod'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { isHttpError } from '#core/network/network-errors.ts'
import { askNode, PAYMENT, postToNode } from '../node/ask-node.ts'

const named = z.object({ message_hash: z.string() })

/** A node tries the message before it passes it on. */
export async function broadcast(context: CoinApiContext, boc: string): Promise<string> {
  try {
    named.parse(await postToNode(context, PAYMENT, { boc }))
  } catch (error) {
    // It answers with status 500 also when it refuses.
    if (isHttpError(error) && refusals.test(error.message)) throw new Error(error.message)
    throw error
  }
  return hashMessage(boc)
}

const refusals = /cannot apply external message|invalid|deserializ/i

export async function hasTransaction(context: CoinApiContext, hash: string): Promise<boolean> {
  type Answer = { transactions: unknown[] }
  const found = await askNode<Answer>(context, '/transactionsByMessage', { msg_hash: hash })
  return found.transactions.length > 0
}

export const hashMessage = (boc: string): string => Cell.fromBase64(boc).hash().toString('hex')
