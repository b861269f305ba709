import type { BlockInfo, CoinApiContext } from '#core/model/coin-api.ts'
import { postToNode } from './ask-node.ts'

type NodeBlock = {
  blockID?: string
  block_header?: { raw_data: { number?: number; timestamp?: number; parentHash?: string } }
  transactions?: unknown[]
}

/** Milliseconds. The chain may leave some out. */
export const BLOCK_TIME = 3_000

/** The newest one without a height. */
export const fetchBlock = async (context: CoinApiContext, height?: number): Promise<BlockInfo> =>
  (await fetchWholeBlock(context, height)).info

export async function fetchWholeBlock(
  context: CoinApiContext,
  height?: number,
): Promise<{ info: BlockInfo; transactions: unknown[] }> {
  const block =
    height === undefined
      ? await postToNode<NodeBlock>(context, '/wallet/getnowblock')
      : await postToNode<NodeBlock>(context, '/wallet/getblockbynum', { num: height })
  if (!block.blockID || !block.block_header) throw new Error(`The node has no block ${height}`)
  const { number = 0, timestamp = 0, parentHash } = block.block_header.raw_data
  const info = {
    height: number,
    hash: block.blockID,
    time: new Date(timestamp),
    ...(parentHash && number > 0 && { parent: { height: number - 1, hash: parentHash } }),
  }
  return { info, transactions: block.transactions ?? [] }
}
