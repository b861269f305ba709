import type { BlockInfo, CoinApiContext } from '#core/model/coin-api.ts'
import { postToNode } from './ask-node.ts'

type NodeBlock = {
  blockID?: string
  block_header?: { raw_data: { number?: number; timestamp?: number; parentHash?: string } }
}

/** The newest one without a height. */
export async function fetchBlock(context: CoinApiContext, height?: number): Promise<BlockInfo> {
  const block =
    height === undefined
      ? await postToNode<NodeBlock>(context, '/wallet/getnowblock')
      : await postToNode<NodeBlock>(context, '/wallet/getblockbynum', { num: height })
  if (!block.blockID || !block.block_header) throw new Error(`The node has no block ${height}`)
  const { number = 0, timestamp = 0, parentHash } = block.block_header.raw_data
  return {
    height: number,
    hash: block.blockID,
    time: new Date(timestamp),
    ...(parentHash && { parent: { height: number - 1, hash: parentHash } }),
  }
}
