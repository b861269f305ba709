import { concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { createAsyncCache } from '#core/async/async-cache.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { network } from '#core/network/network.ts'
import { UnexpectedHttpAnswer } from '#core/network/network-errors.ts'
import type { HederaConfig } from '../config.ts'
import { readMirrorList, type WholeNumber } from './mirror-node.ts'

export type NodeRecord = {
  node_id: number
  node_account_id: string
  description?: string | null
  /** For requests over plain HTTP. Some nodes take none. */
  grpc_proxy_endpoint?: { domain_name: string; port: number } | null
  stake?: WholeNumber | null
  max_stake?: WholeNumber | null
  stake_rewarded?: WholeNumber | null
  /** In tinybars a day for each coin that is staked. */
  reward_rate_start?: WholeNumber | null
}

export const fetchNodes = createAsyncCache(
  () => readMirrorList<NodeRecord>('nodes', 'network/nodes', { limit: 25 }),
  () => 'nodes',
)

/** By the node's account: the transaction names the only one that takes it. */
async function findAddress(context: CoinApiContext, account: string): Promise<string | undefined> {
  const { nodeUrl }: HederaConfig = await context.config()
  if (nodeUrl) return nodeUrl
  const node = (await fetchNodes()).find(({ node_account_id }) => node_account_id === account)
  const { domain_name, port } = node?.grpc_proxy_endpoint ?? {}
  return domain_name ? `https://${domain_name}:${port}` : undefined
}

export async function chooseNode(context: CoinApiContext): Promise<string> {
  const { nodeUrl }: HederaConfig = await context.config()
  const reachable = (await fetchNodes()).filter(
    ({ grpc_proxy_endpoint }) => nodeUrl || grpc_proxy_endpoint?.domain_name,
  )
  const node = reachable[Math.floor(Math.random() * reachable.length)]
  if (!node) throw new Error('No node of the network can be reached')
  return node.node_account_id
}

/** A flag, and the length of what follows. */
const HEADER_LENGTH = 5

/** Such as `CryptoService/cryptoTransfer`, by gRPC over HTTP. */
export async function askNode(
  context: CoinApiContext,
  account: string,
  method: string,
  message: Uint8Array,
  timeout = 30_000,
): Promise<Uint8Array> {
  const address = await findAddress(context, account)
  if (!address) throw new Error(`Node ${account} cannot be reached`)
  const header = hexToBytes(message.length.toString(16).padStart(2 * HEADER_LENGTH, '0'))
  const { data, status } = await network<Uint8Array>({
    method: 'POST',
    url: `${address}/proto.${method}`,
    headers: { 'Content-Type': 'application/grpc-web+proto', 'X-Grpc-Web': '1' },
    data: concatBytes(header, message),
    asBytes: true,
    timeout,
  })
  const isMessage = data.length >= HEADER_LENGTH && data[0] === 0
  const length = isMessage ? new DataView(data.buffer, data.byteOffset).getUint32(1) : 0
  const answer = data.slice(HEADER_LENGTH, HEADER_LENGTH + length)
  if (!isMessage || answer.length < length) {
    throw new UnexpectedHttpAnswer('The node has sent no answer', { status })
  }
  return answer
}
