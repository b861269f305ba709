import { Cell } from '@ton/core'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { askNode, postToNode } from '../node/ask-node.ts'

/** A node tries the message before it passes it on. */
export async function broadcast(context: CoinApiContext, boc: string): Promise<string> {
  await postToNode(context, '/message', { boc })
  return hashMessage(boc)
}

export async function findBroadcast(context: CoinApiContext, boc: string): Promise<string> {
  const hash = hashMessage(boc)
  type Answer = { transactions: unknown[] }
  const found = await askNode<Answer>(context, '/transactionsByMessage', { msg_hash: hash })
  if (found.transactions.length === 0) throw new Error(`[ton] no transaction has ${hash}`)
  return hash
}

const hashMessage = (boc: string): string => Cell.fromBase64(boc).hash().toString('hex')
