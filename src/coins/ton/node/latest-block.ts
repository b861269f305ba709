import type { BlockInfo, CoinApiContext } from '#core/model/coin-api.ts'
import { askNode } from './ask-node.ts'

type Block = { root_hash: string; gen_utime: string | number }

/** As in the history, heights are times: messages end by them. */
export async function fetchLatestBlock(context: CoinApiContext): Promise<BlockInfo> {
  const { last } = await askNode<{ last: Block }>(context, '/masterchainInfo')
  const height = Number(last.gen_utime)
  return { height, hash: last.root_hash, time: new Date(height * 1000) }
}
