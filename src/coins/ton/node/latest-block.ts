import type { BlockInfo, CoinApiContext } from '#core/model/coin-api.ts'
import { requireChain } from '#core/network/right-chain.ts'
import { askNode } from './ask-node.ts'

type Block = { root_hash: string; gen_utime: string | number; global_id?: number | null }

const nameNetwork = (id: number): string => `TON (network ${id})`
/** The test network is -3. */
const MAINNET = -239

/** As in the history, heights are times: messages end by them. */
export async function fetchLatestBlock(context: CoinApiContext): Promise<BlockInfo> {
  const { last } = await askNode<{ last: Block }>(context, '/masterchainInfo')
  requireChain(nameNetwork(MAINNET), last.global_id ? nameNetwork(last.global_id) : undefined)
  const height = Number(last.gen_utime)
  return { height, hash: last.root_hash, time: new Date(height * 1000) }
}
